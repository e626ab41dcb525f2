// A sickly green that comes and goes.
void main() {
    vec4 own = texel(v_uv);
    float light = dot(own.rgb, vec3(0.30, 0.59, 0.11));
    float share = 0.55 + 0.15 * sin(u_time * 3.0);
    gl_FragColor = vec4(mix(own.rgb, vec3(0.35, 1.0, 0.3) * light, share), own.a) * v_color;
}
