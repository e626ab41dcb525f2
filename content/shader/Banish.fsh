// Half in another world: violet, and hardly there.
void main() {
    vec4 own = texel(v_uv);
    float light = dot(own.rgb, vec3(0.30, 0.59, 0.11));
    float there = 0.5 + 0.1 * sin(u_time * 2.0 + v_uv.y / u_pixel.y * 0.15);
    gl_FragColor = vec4(mix(own.rgb, vec3(0.75, 0.5, 1.0) * light, 0.8), own.a) * v_color * there;
}
