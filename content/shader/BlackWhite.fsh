// Ink on paper: nothing between black and white.
uniform float u_threshold;      // light from there on is white

void main() {
    vec4 own = texel(v_uv);
    float light = dot(own.rgb, vec3(0.30, 0.59, 0.11));
    gl_FragColor = vec4(vec3(step(u_threshold * own.a, light) * own.a), own.a) * v_color;
}
