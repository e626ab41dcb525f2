void main() {
    vec4 own = texel(v_uv);
    gl_FragColor = vec4(vec3(own.a) - own.rgb, own.a) * v_color;
}
