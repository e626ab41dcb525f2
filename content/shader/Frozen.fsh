// Under a layer of ice: pale blue, with frost that glitters slowly.
void main() {
    vec4 own = texel(v_uv);
    float light = dot(own.rgb, vec3(0.30, 0.59, 0.11));
    vec3 ice = mix(own.rgb, vec3(0.45, 0.75, 1.0) * (light + 0.25 * own.a), 0.75);
    vec2 grain = floor(v_uv / u_pixel / 2.0);
    float frost = fract(sin(dot(grain, vec2(12.98, 78.23))) * 43758.5);
    ice += own.a * 0.35 * step(0.93, frost) * (0.6 + 0.4 * sin(u_time * 2.0 + frost * 200.0));
    gl_FragColor = vec4(min(ice, vec3(own.a)), own.a) * v_color;
}
