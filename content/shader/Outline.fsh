// A line around whatever is not transparent.
uniform float u_threshold;      // alpha that counts as inside
uniform float u_radius;         // the line's width, in pixels
uniform vec3 u_outlineColor;

void main() {
    vec4 own = texel(v_uv);
    float most = 0.0;
    for (int i = 0; i < 12; ++i) {
        float angle = float(i) * 0.5236;
        most = max(most, texel(v_uv + vec2(cos(angle), sin(angle)) * u_radius * u_pixel).a);
    }
    float line = smoothstep(u_threshold, u_threshold + 0.3, most) * (1.0 - own.a);
    gl_FragColor = (own + vec4(u_outlineColor, 1.0) * line) * v_color;
}
