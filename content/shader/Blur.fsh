// A soft picture: the mean of what lies around, weighted by its nearness. For whole textures, such as pictures of the screen.
uniform vec2 resolution;        // of the picture, in pixels
uniform float blurRadius;       // in pixels
uniform float sampleStep;       // between two looks

void main() {
    vec4 sum = vec4(0.0);
    float total = 0.0;
    for (int i = -5; i <= 5; ++i) {
        for (int j = -5; j <= 5; ++j) {
            vec2 away = vec2(float(i), float(j)) * sampleStep;
            vec2 near = max(vec2(0.0), vec2(blurRadius + sampleStep) - abs(away));
            float weight = near.x * near.y;
            sum += texel(v_uv + away / resolution) * weight;
            total += weight;
        }
    }
    gl_FragColor = sum / total * v_color;
}
