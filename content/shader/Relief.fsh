// Carved into grey stone, lit from the upper left.
uniform float width, height;    // of the picture

void main() {
    vec4 own = texel(v_uv);
    vec4 behind = texel(v_uv - vec2(1.0 / width, 1.0 / height));
    float edge = dot(own.rgb - behind.rgb, vec3(0.6));
    gl_FragColor = vec4(vec3(clamp(0.5 + edge, 0.0, 1.0)) * own.a, own.a) * v_color;
}
