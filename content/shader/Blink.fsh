// Flashes white, twice a second.
void main() {
    vec4 own = texel(v_uv);
    float flash = 0.5 + 0.5 * sin(u_time * 13.0);
    gl_FragColor = vec4(mix(own.rgb, vec3(own.a), flash * 0.7), own.a) * v_color;
}
