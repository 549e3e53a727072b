/*
 * Holds the light and colour values of a scene and the GLSL passes that draw jointed meshes with
 * them. Begin stores the view and sets the values shared by a picture; DrawLit and DrawOutline
 * then pick a plain or ghostly shader by the mesh's Dye, and Open changes the running pass only
 * when the choice differs. End closes that pass. Shadows have a pass of their own between
 * BeginShadows and EndShadows, which Open does not know about, so the two kinds of drawing must
 * not overlap.
 */
using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Drawing.Figures;

/// <summary>A moving light that figures and floor take up.</summary>
internal readonly record struct Glow(Vector3 At, float Reach, Vector3 Color);

/// <summary>The light of a scene, in drawing axes.</summary>
/// <param name="Key">Towards the light that shows the shapes.</param>
/// <param name="Sun">Towards the low sun behind the stage, which draws warm edges and throws the shadows.</param>
internal readonly record struct Daylight(Vector3 Key, Vector3 KeyColor, Vector3 Sun, Vector3 Rim, Vector3 Shade, Vector3 Mist, float MistFrom, float MistFull)
{
    /// <summary>
    /// Normalizes the direction to the light, so a zero SunDirection would give NaN here and in
    /// what is derived from it.
    /// </summary>
    public static Daylight Of(SceneEnvironment look)
    {
        Vector3 key = Vector3.Normalize(CoordinateSystems.ToRenderSpace(look.SunDirection));
        // The low sun stands opposite the key light and flatter: a key of (0.6, 0.8, 0) gives
        // (-1.2, 0.48, 0), normalized to about (-0.93, 0.37, 0). Without fog both mist distances
        // are huge, so the shader's smoothstep stays 0. With fog the end is kept at least 0.1
        // beyond the start, because smoothstep is undefined when its limits meet.
        return new Daylight(key, look.SunColor.ToVector(), Vector3.Normalize(new Vector3(key.X * -2, key.Y * 0.6f, -key.Z)), look.RimColor.ToVector() * 0.75f,
            look.AmbientColor.ToVector(), look.FogColor.ToVector(), look.FogEnabled ? look.FogStart : float.MaxValue / 4,
            look.FogEnabled ? MathF.Max(look.FogEnd, look.FogStart + 0.1f) : float.MaxValue / 2);
    }
}

/// <summary>How a model's colours are changed for the moment: hit flashes, stone, ghosts and those that fade away.</summary>
internal record struct Dye(Vector4 Tone, Vector4 Flash, Vector4 Rim, Vector4 Outline, float Grey, float Fade, Vector4 Dissolve)
{
    /// <summary>Needs the shader that can leave out single pixels, which costs more.</summary>
    public readonly bool IsGhostly => Grey > 0 || Fade > 0 || Dissolve.W > 0;
}

/// <summary>
/// Draws jointed meshes in three passes: flat shadows into a mask that the floor reads, banded light with a rim, and an
/// outline made of the mesh's back faces pushed out by a fixed number of pixels.
/// </summary>
internal sealed class ToonShader
{
    /// <summary>
    /// The numbers that rlgl's SetCullFace takes for the side to leave out.
    /// </summary>
    private const int Front = 0, Back = 1;

    /// <summary>
    /// Shared head of the vertex shaders. A joint is three rows of a matrix, so 144 vectors hold 48
    /// joints, and joint 5 starts at row 15. Each vertex follows one joint, whose number comes as a
    /// float and is rounded. A fourth component of 1 moves a point; 0 only turns a direction.
    /// Callers of the draw methods must keep to this layout and limit.
    /// </summary>
    private const string Vertex = """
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

    /// <summary>
    /// The second texture coordinate carries no picture: x is the joint, and y goes on as glow,
    /// which the fragment shader reads by its sign.
    /// </summary>
    private const string LightVertex = Vertex + """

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

    /// <summary>Leaves out pixels in a fixed pattern instead of blending, so that nothing has to be sorted.</summary>
    private const string GhostCode = """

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
    /// Has no version line and keeps the word HAUNT, because Colored supplies both. Positive glow
    /// replaces the lighting with the mesh's own colour, negative glow adds a metal highlight. The
    /// order matters: mist comes after glow, so glowing parts fade with distance too, and flash
    /// comes after tone and edge, so an alpha of 1 covers them all. A lamp reach of 0 skips the
    /// lamp and with it a division by zero.
    /// </summary>
    private const string LightFragment = """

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

            // Two steps of light over a tinted shade, darker towards the ground.
            float lit = smoothstep(0.02, 0.10, facing);
            float bright = smoothstep(0.74, 0.80, facing);
            vec3 light = mix(shade, keyColor, lit) + 0.10 * bright;
            light *= mix(0.80, 1.0, smoothstep(0.0, 0.9, place.y));
            vec3 color = tint.rgb * light;

            // Polished metal catches a hard highlight.
            float shine = smoothstep(0.86, 0.90, dot(n, normalize(key + toEye)));
            color += max(-glow, 0.0) * shine * vec3(0.55, 0.52, 0.48);

            // The low sun behind the stage draws a warm edge.
            float edge = 1.0 - max(dot(n, toEye), 0.0);
            color += rim * smoothstep(0.52, 0.62, edge) * smoothstep(0.05, 0.30, dot(n, sun));

            // One moving lamp: skills, projectiles, a glowing heart.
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
    /// The push follows the tangent, which holds the outline's direction, not the normal. Dividing
    /// by pixel measures that direction in pixels, so the line is equally wide across and down.
    /// Multiplying by at.w cancels the later perspective division. Up to a w of about 14.3 the full
    /// width holds; beyond that it shrinks, and at 40 the factor is 32.8 instead of 40, or 82
    /// percent. The 1e-6 keeps normalize from dividing by zero.
    /// </summary>
    private const string OutlineVertex = Vertex + """

        uniform vec2 pixel;
        uniform float width;
        out vec3 place;
        out vec4 tint;

        void main()
        {
            place = onJoint(vec4(vertexPosition, 1.0));
            vec4 at = mvp * vec4(place, 1.0);
            vec2 away = (mvp * vec4(onJoint(vec4(vertexTangent.xyz, 0.0)), 0.0)).xy / pixel;
            // Far figures get a thinner line, so that a crowd does not turn into ink.
            at.xy += normalize(away + 1e-6) * pixel * width * min(at.w, 4.0 + at.w * 0.72);
            tint = vertexColor;
            gl_Position = at;
        }
        """;

    /// <summary>
    /// The line takes a tenth of the mesh's colour and flashes at 60 percent of the strength. An
    /// edge colour with alpha 1 replaces both.
    /// </summary>
    private const string OutlineFragment = """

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
    /// Lays each point on the floor at height 0: with a slant of (0.5, 0), a point 2 high lands 1
    /// further along x. Points below the floor are not shifted. The area then maps to -1 to 1, so
    /// mvp is not used.
    /// </summary>
    private const string ShadowVertex = Vertex + """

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
    /// Overlapping parts write the same value, so a mesh's shadow does not depend on drawing order.
    /// </summary>
    private const string ShadowFragment = """
        #version 330
        out vec4 result;

        void main()
        {
            result = vec4(1.0);
        }
        """;

    /// <summary>
    /// A shader together with the places of the uniforms that change with each mesh, looked up once
    /// instead of at every draw.
    /// </summary>
    private sealed class Colored
    {
        public readonly Pass Pass;
        public readonly int Tone, Flash, Edge, Ghost, Ember;

        public Colored(string vertex, string fragment, bool ghostly)
        {
            // The version has to be the first line, and GhostCode has to stand before the main
            // that calls haunt. The plain variant gets an empty string for HAUNT and declares
            // neither ghost nor ember.
            Pass = new Pass(vertex, "#version 330\n" + (ghostly ? GhostCode : "") + fragment.Replace("HAUNT", ghostly ? "haunt(place, color);" : ""));
            (Tone, Flash, Edge, Ghost, Ember) = (Pass.Place("tone"), Pass.Place("flash"), Pass.Place("edgeColor"), Pass.Place("ghost"), Pass.Place("ember"));
        }

        /// <summary>
        /// The edge comes separately because the same uniform takes the dye's Rim in the light pass
        /// and its Outline in the line pass.
        /// </summary>
        public void Set(in Dye dye, in Vector4 edge)
        {
            Pass.Set(Tone, dye.Tone);
            Pass.Set(Flash, dye.Flash);
            Pass.Set(Edge, edge);
            // Packed as GhostCode reads it: x is grey, y the share of pixels left out, z how far
            // the mesh has dissolved. Ember below is the colour at the dissolving border.
            Pass.Set(Ghost, new Vector3(dye.Grey, dye.Fade, dye.Dissolve.W));
            Pass.Set(Ember, new Vector3(dye.Dissolve.X, dye.Dissolve.Y, dye.Dissolve.Z));
        }
    }

    /// <summary>
    /// Index 0 is the plain shader and 1 the ghostly one; DrawLit and DrawOutline count on this
    /// order, here and in the line below.
    /// </summary>
    private readonly Colored[] _light = [new(LightVertex, LightFragment, false), new(LightVertex, LightFragment, true)];
    private readonly Colored[] _outline = [new(OutlineVertex, OutlineFragment, false), new(OutlineVertex, OutlineFragment, true)];
    private readonly Pass _shadow = new(ShadowVertex, ShadowFragment);
    /// <summary>
    /// The pass that is running now, or null when none is. Only Open and End change it.
    /// </summary>
    private Colored? _open;
    private Matrix4x4 _view;

    /// <summary>Sets what holds for the whole picture.</summary>
    public void Begin(in Matrix4x4 view, Vector3 eye, Vector2 screen, float outline, Vector3 ink, in Daylight day, in Glow lamp)
    {
        // Open hands the view to a pass only when it begins one, so a pass still running would
        // keep the previous view. Call End before the next Begin.
        _view = view;
        // Both variants need the values, since any mesh may switch to the other one.
        foreach (Colored light in _light)
        {
            Pass pass = light.Pass;
            pass.Set(pass.Place("eye"), eye);
            pass.Set(pass.Place("key"), day.Key);
            pass.Set(pass.Place("keyColor"), day.KeyColor);
            pass.Set(pass.Place("sun"), day.Sun);
            pass.Set(pass.Place("rim"), day.Rim);
            pass.Set(pass.Place("shade"), day.Shade);
            pass.Set(pass.Place("mist"), day.Mist);
            pass.Set(pass.Place("mistRange"), new Vector2(day.MistFrom, day.MistFull));
            // Reach travels in w, where 0 or less turns the lamp off.
            pass.Set(pass.Place("lamp"), new Vector4(lamp.At, lamp.Reach));
            pass.Set(pass.Place("lampColor"), lamp.Color);
        }
        foreach (Colored line in _outline)
        {
            // The screen is 2 wide in clip space, so this is one pixel: 2 / 1920 is about 0.00104.
            line.Pass.Set(line.Pass.Place("pixel"), new Vector2(2 / screen.X, 2 / screen.Y));
            line.Pass.Set(line.Pass.Place("width"), outline);
            line.Pass.Set(line.Pass.Place("ink"), ink);
        }
    }

    /// <summary>Light for one mesh; mirrored ones turn their faces round.</summary>
    public void DrawLit(in Mesh mesh, ReadOnlySpan<Vector4> joints, bool mirrored, in Dye dye)
    {
        Colored light = Open(_light[dye.IsGhostly ? 1 : 0]);
        light.Set(dye, dye.Rim);
        // Mirroring reverses the winding of the triangles, so the faces turned to the viewer then
        // count as back faces.
        Rlgl.SetCullFace(mirrored ? Front : Back);
        light.Pass.Draw(mesh, joints);
    }

    public void DrawOutline(in Mesh mesh, ReadOnlySpan<Vector4> joints, bool mirrored, in Dye dye)
    {
        Colored line = Open(_outline[dye.IsGhostly ? 1 : 0]);
        line.Set(dye, dye.Outline);
        // The opposite choice to DrawLit: only the far side is drawn, so the pushed-out mesh shows
        // just where it sticks out past the lit one.
        Rlgl.SetCullFace(mirrored ? Back : Front);
        line.Pass.Draw(mesh, joints);
    }

    /// <summary>Has to follow the last mesh, before anything else is drawn.</summary>
    public void End()
    {
        // Does nothing when no mesh was drawn. Clearing the field makes the next draw begin its
        // pass anew, and culling is put back because outlines leave it turned round.
        _open?.Pass.End();
        _open = null;
        Rlgl.SetCullFace(Back);
    }

    /// <summary>Begins drawing into a shadow mask; area is its middle and half size on the floor.</summary>
    public void BeginShadows(Vector4 area, Vector2 slant)
    {
        // The vertex shader works out its positions from area and slant, so the view is only a
        // filler.
        _shadow.Begin(Matrix4x4.Identity);
        _shadow.Set(_shadow.Place("area"), area);
        _shadow.Set(_shadow.Place("slant"), slant);
    }

    public void DrawShadow(in Mesh mesh, ReadOnlySpan<Vector4> joints) => _shadow.Draw(mesh, joints);

    public void EndShadows() => _shadow.End();

    /// <summary>
    /// Meshes in a row with the same shader share one pass. Alternating light and outline, or plain
    /// and ghostly, ends and begins a pass each time, so grouping them saves work.
    /// </summary>
    private Colored Open(Colored wanted)
    {
        if (_open == wanted)
            return wanted;
        _open?.Pass.End();
        wanted.Pass.Begin(_view);
        return _open = wanted;
    }
}
