// Chilled: colder colours, all details kept.
void main() {
    vec4 own = texel(v_uv);
    gl_FragColor = vec4(min(own.rgb * vec3(0.6, 0.9, 1.2) + vec3(0.0, 0.06, 0.16) * own.a, vec3(own.a)), own.a) * v_color;
}
