/*
 * Compiles GLSL programs for lit surfaces, outlines and floor shadows, and draws skinned meshes
 * with them. Begin stores the view-projection matrix and uploads scene-wide uniforms to the lit
 * and outline programs, so it has to run before DrawLitMesh or DrawOutline. Those pick a plain or
 * a discarding variant from the colour effects, and ActivatePass keeps the chosen program active
 * until another is requested or End is called. Shadows take a separate route through BeginShadows,
 * DrawShadow and EndShadows, which use neither the stored matrix nor the current pass.
 * SceneLighting.FromEnvironment derives the light directions, colours and fog range that Begin
 * uploads.
 */
using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.Models;

/// <summary>A light emitted by an effect, such as a projectile. It illuminates models and the floor.</summary>
internal readonly record struct DynamicLight(Vector3 Position, float Range, Vector3 Color);

/// <summary>The light sources and colours of a scene. All directions are in render space.</summary>
/// <param name="KeyDirection">Direction towards the main light.</param>
/// <param name="BacklightDirection">Direction towards the light behind the stage, which casts the shadows and creates the rim light.</param>
internal readonly record struct SceneLighting(Vector3 KeyDirection, Vector3 KeyColor, Vector3 BacklightDirection, Vector3 RimColor, Vector3 AmbientColor,
    Vector3 FogColor, float FogStart, float FogEnd)
{
    /// <summary>
    /// Stands for disabled fog. The matching end is float.MaxValue / 2, so the range stays ordered
    /// and real distances get a fog factor of 0. Enabled fog ends at least 0.1 after its start,
    /// because smoothstep is undefined for equal edges: start 20 and end 20 become 20 and 20.1.
    /// </summary>
    private const float NoFogStart = float.MaxValue / 4;

    public bool HasFog => FogStart < NoFogStart;

    public static SceneLighting FromEnvironment(SceneEnvironment environment)
    {
        Vector3 keyDirection = Vector3.Normalize(CoordinateSystems.ToRenderSpace(environment.SunDirection));
        // The backlight is the key light turned to the opposite side, with its sideways part
        // doubled and its height cut to 60%. A key direction of (0, 0.6, 0.8) becomes (0, 0.36,
        // -0.8), which normalizes to about (0, 0.41, -0.91).
        return new SceneLighting(keyDirection, environment.SunColor.ToVector3(),
            Vector3.Normalize(new Vector3(keyDirection.X * -2, keyDirection.Y * 0.6f, -keyDirection.Z)), environment.RimColor.ToVector3() * 0.75f,
            environment.AmbientColor.ToVector3(), environment.FogColor.ToVector3(), environment.FogEnabled ? environment.FogStart : NoFogStart,
            environment.FogEnabled ? MathF.Max(environment.FogEnd, environment.FogStart + 0.1f) : float.MaxValue / 2);
    }
}

/// <summary>Temporary colour effects on a model, such as hit flashes and fading.</summary>
internal record struct ModelColorEffects(Vector4 Tint, Vector4 Flash, Vector4 Rim, Vector4 Outline, float Grayscale, float Fade, Vector4 Dissolve)
{
    /// <summary>Whether the model must be drawn with the slower shader that can discard pixels.</summary>
    public readonly bool NeedsDiscardShader => Grayscale > 0 || Fade > 0 || Dissolve.W > 0;
}

/// <summary>Draws skinned meshes with toon lighting, outlines and shadows. The outlines are the expanded back faces of the mesh.</summary>
internal sealed class ToonShader
{
    private const int CullFrontFaces = 0, CullBackFaces = 1;

    /// <summary>
    /// Each vertex follows a single joint, whose index is stored as a float in vertexTexCoord2.x;
    /// adding 0.5 guards the cast to int against rounding down. A joint takes three matrix rows, so
    /// joint 5 reads rows 15 to 17 and the array holds 48 joints. Pass w = 1 for points and w = 0
    /// for directions, which drops the translation. The version directive must stay first, so the
    /// vertex shaders append their code to this text.
    /// </summary>
    private const string CommonVertexCode = """
        #version 330
        in vec3 vertexPosition;
        in vec3 vertexNormal;
        in vec4 vertexTangent;
        in vec4 vertexColor;
        in vec2 vertexTexCoord2;
        uniform mat4 mvp;
        uniform vec4 joints[144];

        vec3 onJoint(vec4 v)
        {
            int j = int(vertexTexCoord2.x + 0.5) * 3;
            return vec3(dot(joints[j], v), dot(joints[j + 1], v), dot(joints[j + 2], v));
        }
        """;

    private const string LitVertexShaderSource = CommonVertexCode + """

        out vec3 place;
        out vec3 normal;
        out vec4 tint;
        out float glow;

        void main()
        {
            place = onJoint(vec4(vertexPosition, 1.0));
            normal = onJoint(vec4(vertexNormal, 0.0));
            tint = vertexColor;
            glow = vertexTexCoord2.y;
            gl_Position = mvp * vec4(place, 1.0);
        }
        """;

    /// <summary>Discards pixels in a dither pattern. Unlike alpha blending, this works without sorting the models.</summary>
    private const string FadeAndDissolveCode = """

        uniform vec3 ghost;
        uniform vec3 ember;

        float grain(vec2 at) { return fract(52.9829189 * fract(dot(floor(at), vec2(0.06711056, 0.00583715)))); }

        void haunt(vec3 place, inout vec3 color)
        {
            if (ghost.y > grain(gl_FragCoord.xy)) discard;
            if (ghost.z > 0.0)
            {
                float left = grain(place.xy * 14.0 + 3.0) * 0.6 + 0.4 * fract(place.y * 0.7 + 0.5 * sin(place.x * 9.0)) - ghost.z * 1.05;
                if (left < 0.0) discard;
                color = mix(ember, color, smoothstep(0.0, 0.08, left));
            }
            color = mix(color, vec3(dot(color, vec3(0.30, 0.59, 0.11))), ghost.x);
        }
        """;

    /// <summary>
    /// ColorPass adds the version line and replaces HAUNT. The sign of glow selects the material:
    /// -0.5 adds half of the metal highlight, while 0.5 blends halfway to the unlit colour. A lamp
    /// range of 0 skips the lamp block and its division; with range 4, a point at distance 1 gets a
    /// strength of 0.75. Tone, edge and flash are applied after the fog, so distance does not
    /// weaken them.
    /// </summary>
    private const string LitFragmentShaderSource = """

        in vec3 place;
        in vec3 normal;
        in vec4 tint;
        in float glow;
        uniform vec3 eye;
        uniform vec3 key;
        uniform vec3 keyColor;
        uniform vec3 sun;
        uniform vec3 shade;
        uniform vec3 rim;
        uniform vec3 mist;
        uniform vec2 mistRange;
        uniform vec4 tone;
        uniform vec4 flash;
        uniform vec4 edgeColor;
        uniform vec4 lamp;
        uniform vec3 lampColor;
        out vec4 result;

        void main()
        {
            vec3 n = normalize(normal);
            vec3 away = eye - place;
            float far = length(away);
            vec3 toEye = away / far;
            float facing = dot(n, key);

            // Toon shading with three brightness levels: shadow, lit and bright. Models are darker near the ground.
            float lit = smoothstep(0.02, 0.10, facing);
            float bright = smoothstep(0.74, 0.80, facing);
            vec3 light = mix(shade, keyColor, lit) + 0.10 * bright;
            light *= mix(0.80, 1.0, smoothstep(0.0, 0.9, place.y));
            vec3 color = tint.rgb * light;

            // Polished metal has a sharp highlight.
            float shine = smoothstep(0.86, 0.90, dot(n, normalize(key + toEye)));
            color += max(-glow, 0.0) * shine * vec3(0.55, 0.52, 0.48);

            // The sun behind the stage adds a warm rim light.
            float edge = 1.0 - max(dot(n, toEye), 0.0);
            color += rim * smoothstep(0.52, 0.62, edge) * smoothstep(0.05, 0.30, dot(n, sun));

            // Add light from a nearby effect, such as a projectile.
            if (lamp.w > 0.0)
            {
                vec3 toLamp = lamp.xyz - place;
                float near = clamp(1.0 - length(toLamp) / lamp.w, 0.0, 1.0);
                color += tint.rgb * lampColor * near * smoothstep(-0.1, 0.1, dot(n, normalize(toLamp)));
            }

            color = mix(color, tint.rgb * 1.15, max(glow, 0.0));
            color = mix(color, mist, smoothstep(mistRange.x, mistRange.y, far) * 0.85);
            color = mix(color, color * tone.rgb, tone.a) + edgeColor.rgb * (edgeColor.a * smoothstep(0.35, 0.75, edge));
            color = mix(color, flash.rgb, flash.a);
            HAUNT
            result = vec4(color, 1.0);
        }
        """;

    /// <summary>
    /// The tangent attribute holds the direction in which the outline expands. Dividing by pixel
    /// turns that direction into screen pixels, so the width does not depend on the aspect ratio.
    /// Multiplying by at.w cancels the later perspective divide and keeps the width constant up to
    /// w = 14.3, where 4 + 0.72w becomes the smaller term. At w = 50 the factor is 40, which leaves
    /// 80% of the width. The 1e-6 avoids normalizing a zero vector.
    /// </summary>
    private const string OutlineVertexShaderSource = CommonVertexCode + """

        uniform vec2 pixel;
        uniform float width;
        out vec3 place;
        out vec4 tint;

        void main()
        {
            place = onJoint(vec4(vertexPosition, 1.0));
            vec4 at = mvp * vec4(place, 1.0);
            vec2 away = (mvp * vec4(onJoint(vec4(vertexTangent.xyz, 0.0)), 0.0)).xy / pixel;
            // Distant models have thinner outlines, so that crowds do not turn black.
            at.xy += normalize(away + 1e-6) * pixel * width * min(at.w, 4.0 + at.w * 0.72);
            tint = vertexColor;
            gl_Position = at;
        }
        """;

    /// <summary>
    /// The edge colour is mixed in after the flash, so an edge alpha of 1 hides both ink and flash.
    /// </summary>
    private const string OutlineFragmentShaderSource = """

        in vec3 place;
        in vec4 tint;
        uniform vec3 ink;
        uniform vec4 flash;
        uniform vec4 edgeColor;
        out vec4 result;

        void main()
        {
            vec3 color = mix(ink + tint.rgb * 0.10, flash.rgb, flash.a * 0.6);
            color = mix(color, edgeColor.rgb, edgeColor.a);
            HAUNT
            result = vec4(color, 1.0);
        }
        """;

    /// <summary>
    /// Moves each point along the floor by slant times its height, with points below the floor
    /// treated as lying on it. The area then maps to clip space from -1 to 1: with centre (2, -1)
    /// and half extents (10, 5), floor point (7, -1) lands at (0.5, 0). The mvp uniform is not
    /// used.
    /// </summary>
    private const string ShadowVertexShaderSource = CommonVertexCode + """

        uniform vec4 area;
        uniform vec2 slant;

        void main()
        {
            vec3 at = onJoint(vec4(vertexPosition, 1.0));
            vec2 onFloor = at.xz + slant * max(at.y, 0.0);
            gl_Position = vec4((onFloor - area.xy) / area.zw, 0.0, 1.0);
        }
        """;

    /// <summary>
    /// Writes a constant, so overlapping shadows are no stronger than single ones.
    /// </summary>
    private const string ShadowFragmentShaderSource = """
        #version 330
        out vec4 result;

        void main()
        {
            result = vec4(1.0);
        }
        """;

    /// <summary>
    /// Pairs a program with the locations of its per-model uniforms, which are looked up once at
    /// construction.
    /// </summary>
    private sealed class ColorPass
    {
        public readonly SkinnedMeshShader Shader;
        public readonly int TintLocation, FlashLocation, EdgeColorLocation, DiscardLocation, DissolveColorLocation;

        public ColorPass(string vertex, string fragment, bool canDiscard)
        {
            // The version directive has to come first, and haunt must be defined before main calls
            // it. Without discard support, the HAUNT marker is replaced by nothing.
            Shader = new SkinnedMeshShader(vertex, "#version 330\n" + (canDiscard ? FadeAndDissolveCode : "")
                + fragment.Replace("HAUNT", canDiscard ? "haunt(place, color);"
                : ""));
            (TintLocation, FlashLocation, EdgeColorLocation, DiscardLocation, DissolveColorLocation) =
                (Shader.GetUniformLocation("tone"), Shader.GetUniformLocation("flash"),
                Shader.GetUniformLocation("edgeColor"), Shader.GetUniformLocation("ghost"), Shader.GetUniformLocation("ember"));
        }

        /// <summary>
        /// The caller chooses the edge colour, because the lit pass uses Rim and the outline pass
        /// uses Outline for the same uniform.
        /// </summary>
        public void Set(in ModelColorEffects colors, in Vector4 edge)
        {
            Shader.Set(TintLocation, colors.Tint);
            Shader.Set(FlashLocation, colors.Flash);
            Shader.Set(EdgeColorLocation, edge);
            // The component order must match how haunt reads ghost: x is greyscale, y is fade and
            // z is the dissolve progress. The dissolve colour travels separately in ember.
            Shader.Set(DiscardLocation, new Vector3(colors.Grayscale, colors.Fade, colors.Dissolve.W));
            Shader.Set(DissolveColorLocation, new Vector3(colors.Dissolve.X, colors.Dissolve.Y, colors.Dissolve.Z));
        }
    }

    /// <summary>
    /// Index 0 cannot discard pixels and index 1 can. The draw methods index both arrays by
    /// NeedsDiscardShader, so the order matters.
    /// </summary>
    private readonly ColorPass[] _litPassVariants = [new(LitVertexShaderSource, LitFragmentShaderSource, false),
        new(LitVertexShaderSource, LitFragmentShaderSource, true)];
    private readonly ColorPass[] _outlinePassVariants = [new(OutlineVertexShaderSource, OutlineFragmentShaderSource, false),
        new(OutlineVertexShaderSource, OutlineFragmentShaderSource, true)];
    private readonly SkinnedMeshShader _shadowShader = new(ShadowVertexShaderSource, ShadowFragmentShaderSource);
    /// <summary>
    /// The pass whose shader has been begun and not yet ended, or null between passes.
    /// </summary>
    private ColorPass? _currentPass;
    /// <summary>
    /// Kept from Begin because ActivatePass starts the shaders later, when a mesh needs them.
    /// </summary>
    private Matrix4x4 _viewProjection;

    /// <summary>Sets the shader uniforms that are the same for all models.</summary>
    public void Begin(in Matrix4x4 viewProjection, Vector3 cameraPosition, Vector2 screen, float outlineWidth, Vector3 outlineColor, in SceneLighting lighting,
        in DynamicLight dynamicLight)
    {
        _viewProjection = viewProjection;
        // Both variants get the values, since the choice between them is made per mesh.
        foreach (ColorPass litPass in _litPassVariants)
        {
            SkinnedMeshShader shader = litPass.Shader;
            shader.Set(shader.GetUniformLocation("eye"), cameraPosition);
            shader.Set(shader.GetUniformLocation("key"), lighting.KeyDirection);
            shader.Set(shader.GetUniformLocation("keyColor"), lighting.KeyColor);
            shader.Set(shader.GetUniformLocation("sun"), lighting.BacklightDirection);
            shader.Set(shader.GetUniformLocation("rim"), lighting.RimColor);
            shader.Set(shader.GetUniformLocation("shade"), lighting.AmbientColor);
            shader.Set(shader.GetUniformLocation("mist"), lighting.FogColor);
            shader.Set(shader.GetUniformLocation("mistRange"), new Vector2(lighting.FogStart, lighting.FogEnd));
            // The range travels in w, so a default light with range 0 switches the lamp off in the
            // shader.
            shader.Set(shader.GetUniformLocation("lamp"), new Vector4(dynamicLight.Position, dynamicLight.Range));
            shader.Set(shader.GetUniformLocation("lampColor"), dynamicLight.Color);
        }
        foreach (ColorPass outlinePass in _outlinePassVariants)
        {
            // Clip space is 2 units wide, so this is the size of one pixel: 1280 pixels give
            // 0.0015625.
            outlinePass.Shader.Set(outlinePass.Shader.GetUniformLocation("pixel"), new Vector2(2 / screen.X, 2 / screen.Y));
            outlinePass.Shader.Set(outlinePass.Shader.GetUniformLocation("width"), outlineWidth);
            outlinePass.Shader.Set(outlinePass.Shader.GetUniformLocation("ink"), outlineColor);
        }
    }

    /// <summary>Draws a mesh with lighting. Mirroring reverses the winding order of triangles, so mirrored meshes need front-face culling.</summary>
    public void DrawLitMesh(in Mesh mesh, ReadOnlySpan<Vector4> joints, bool isMirrored, in ModelColorEffects colors)
    {
        ColorPass litPass = ActivatePass(_litPassVariants[colors.NeedsDiscardShader ? 1 : 0]);
        litPass.Set(colors, colors.Rim);
        Rlgl.SetCullFace(isMirrored ? CullFrontFaces : CullBackFaces);
        litPass.Shader.Draw(mesh, joints);
    }

    public void DrawOutline(in Mesh mesh, ReadOnlySpan<Vector4> joints, bool isMirrored, in ModelColorEffects colors)
    {
        ColorPass outlinePass = ActivatePass(_outlinePassVariants[colors.NeedsDiscardShader ? 1 : 0]);
        outlinePass.Set(colors, colors.Outline);
        // The culling is the reverse of DrawLitMesh, which leaves the far side of the expanded
        // mesh visible as a border around the lit one.
        Rlgl.SetCullFace(isMirrored ? CullBackFaces : CullFrontFaces);
        outlinePass.Shader.Draw(mesh, joints);
    }

    /// <summary>Ends the current pass. Must be called before anything other than a mesh is drawn.</summary>
    public void End()
    {
        // Ending without an active pass is allowed. Culling is reset because a mirrored mesh or an
        // outline may have left front-face culling on.
        _currentPass?.Shader.End();
        _currentPass = null;
        Rlgl.SetCullFace(CullBackFaces);
    }

    /// <summary>Starts drawing shadows for the floor area with the given centre (x, z) and half extents (x, z).</summary>
    public void BeginShadows(Vector4 area, Vector2 slant)
    {
        // The vertex shader computes clip positions from area and slant, so the matrix is only a
        // placeholder. This bypasses ActivatePass, so End must have closed a colour pass
        // beforehand.
        _shadowShader.Begin(Matrix4x4.Identity);
        _shadowShader.Set(_shadowShader.GetUniformLocation("area"), area);
        _shadowShader.Set(_shadowShader.GetUniformLocation("slant"), slant);
    }

    public void DrawShadow(in Mesh mesh, ReadOnlySpan<Vector4> joints) => _shadowShader.Draw(mesh, joints);

    public void EndShadows() => _shadowShader.End();

    private ColorPass ActivatePass(ColorPass requested)
    {
        // Consecutive meshes with the same variant share one activation. Otherwise the old shader
        // is ended before the new one begins.
        if (_currentPass == requested)
            return requested;
        _currentPass?.Shader.End();
        requested.Shader.Begin(_viewProjection);
        return _currentPass = requested;
    }
}
