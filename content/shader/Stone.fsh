// Turned to stone: grey, darker, a little rough.
void main() {
    vec4 own = texel(v_uv);
    float light = dot(own.rgb, vec3(0.30, 0.59, 0.11));
    vec2 grain = floor(v_uv / u_pixel);
    float rough = fract(sin(dot(grain, vec2(12.98, 78.23))) * 43758.5) - 0.5;
    gl_FragColor = vec4(vec3(0.82, 0.79, 0.74) * (light * 0.85 + (0.08 + rough * 0.1) * own.a), own.a) * v_color;
}
