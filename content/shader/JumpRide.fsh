// A rider in the air: a band of light runs up the picture.
uniform float tick;             // 0 to 1: how far it has come

void main() {
    vec4 own = texel(v_uv);
    float band = 1.0 - smoothstep(0.0, 0.15, abs(v_uv.y - (1.0 - tick)));
    gl_FragColor = vec4(min(own.rgb + vec3(1.0, 0.85, 0.5) * band * 0.7 * own.a, vec3(own.a)), own.a) * v_color;
}
