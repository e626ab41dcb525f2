void main() {
    vec4 own = texel(v_uv);
    gl_FragColor = vec4(own.rgb * 0.45, own.a) * v_color;
}
