using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Drawing;

/// <summary>Draws what a camera sees of the world: figures and props in toon light, the floor with their shadows, effects.</summary>
/// <param name="slow">The processor draws, and corners are what costs.</param>
internal sealed class ScenePainter(bool slow)
{
    /// <summary>Shadows are shorter than true ones, so that they stay with their figures.</summary>
    private const float Lean = 0.3f;

    /// <summary>From so many moving models on, a slow renderer draws all but the first ones with coarse meshes.</summary>
    private const int Crowd = 24, FirstOnes = 4;

    /// <summary>Half the length of floor that a mask covers. Still shadows are drawn again when the camera nears the end of theirs.</summary>
    private const float MovingReach = 10.5f, StillReach = 24;

    /// <summary>From so many metres on a figure hides others whole.</summary>
    private const float Giant = 2.4f;

    private readonly record struct Drawn(Body Body, Mesh[] Meshes, int From, int Count, bool Mirrored, bool Moves, Dye Dye, float Away, bool Hides, Vector4 Through);

    /// <summary>The light for portraits and for models in the interface.</summary>
    private static readonly Daylight Indoors = Daylight.Of(new SceneEnvironment());

    private readonly ToonShader _toon = new();
    private readonly ModelMeshes _meshes = new();
    private readonly FloorPainter _floorPainter = new();
    private readonly EffectPainter _effects = new();
    private readonly ShadowMask _moving = new(1024), _still = new(2048);
    private readonly List<Drawn> _drawn = [];
    private readonly List<Vector2> _feet = [];
    private Vector4[] _rows = new Vector4[4096];
    private int _used, _onStage;
    private long _stillSign;
    private Daylight _day;
    private Floor? _ground;
    private Glow _light;

    /// <summary>Where the moving models stand in the picture, as shares of its width and height from the top left.</summary>
    public ReadOnlyList<Vector2> Feet => new(_feet);

    public void Expect(Model model) => _meshes.Get(model);
    public void Expect(Floor floor) => _floorPainter.Prepare(floor);
    public void Forget(Model model) => _meshes.Forget(model);

    /// <summary>Computes poses and shadows. Those go into pictures of their own, so this comes before the picture is drawn.</summary>
    /// <param name="withStage">The floor and the air of the scene count, not only what the camera's layers hold.</param>
    public void Prepare(Camera camera, in Eye eye, bool withStage)
    {
        _day = withStage ? Daylight.Of(World.Environment) : Indoors;
        _ground = withStage ? World.Environment.Floor : null;
        _light = _effects.Prepare(eye, camera.CullingMask);
        _drawn.Clear();
        bool crowded = slow && _onStage > Crowd;
        _feet.Clear();
        _used = 0;
        int moving = 0;
        foreach (ModelInstance view in RenderList.Models)
        {
            if (view is not { Visible: true, Model: { } model } || (camera.CullingMask & 1u << view.Object.Layer) == 0)
                continue;
            Body body = _meshes.Get(model);
            if (!IsNear(view, body, eye))
                continue;
            if (!view.Object.IsStatic)
            {
                moving++;
                _feet.Add(eye.InPicture(CoordinateSystems.ToRenderSpace(view.Object.WorldPosition)));
            }
            Add(view, body, crowded && moving > FirstOnes && !view.Object.IsStatic, eye);
        }
        if (withStage)
            _onStage = moving;
        // Giants first, to let others shine through them. Then what is in front hides the rest before it is lit.
        _drawn.Sort(static (a, b) => a.Hides == b.Hides ? a.Away.CompareTo(b.Away) : a.Hides ? -1 : 1);
        if (_ground != null)
            DrawShadows(_ground, camera, eye);
    }

    public void Draw(in Eye eye, int width, int height)
    {
        _toon.Begin(eye.Both, eye.At, new Vector2(width, height), 2.1f * height / 720, Palette.Ink.ToVector(), _day, _light);
        Rlgl.DrawRenderBatchActive();
        Rlgl.SetMatrixProjection(Matrix4x4.Transpose(eye.Lens));
        Rlgl.SetMatrixModelView(Matrix4x4.Transpose(eye.View));
        Rlgl.EnableDepthTest();
        bool hides = false;
        foreach (ref readonly Drawn d in Span())
        {
            if (hides && !d.Hides)
                DrawThrough();
            hides = d.Hides;
            foreach (Mesh mesh in d.Meshes)
                _toon.DrawLit(mesh, Rows(d), d.Mirrored, d.Dye);
        }
        foreach (ref readonly Drawn d in Span())
            if (d.Moves)
                foreach (Mesh mesh in d.Meshes)
                    _toon.DrawOutline(mesh, Rows(d), d.Mirrored, d.Dye);
        _toon.End();
        if (_ground != null)
            _floorPainter.Draw(_ground, _day, _light, _moving, _still);
        _effects.Draw(eye);
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableDepthTest();
        DrawSketch();
    }

    /// <summary>Draws the shapes that must not be lost behind a giant over it. What of them is in sight is then drawn over these.</summary>
    private void DrawThrough()
    {
        _toon.End();
        Rlgl.DisableDepthTest();
        // A dark shape with a light edge: one of the two stands out from whatever the giant wears.
        foreach (ref readonly Drawn d in Span())
            if (d.Through.W > 0)
                foreach (Mesh mesh in d.Meshes)
                    _toon.DrawOutline(mesh, Rows(d), d.Mirrored, new Dye { Outline = d.Through with { W = 1 } });
        foreach (ref readonly Drawn d in Span())
            if (d.Through.W > 0)
                foreach (Mesh mesh in d.Meshes)
                    _toon.DrawLit(mesh, Rows(d), d.Mirrored, new Dye { Flash = new Vector4(Palette.Plum.ToVector(), d.Through.W) });
        _toon.End();
        Rlgl.EnableDepthTest();
    }

    /// <summary>Draws one model alone, for portraits.</summary>
    public void DrawAlone(Model model, ReadOnlySpan<Matrix4x4> joints, in Eye eye, int size)
    {
        _drawn.Clear();
        _used = 0;
        Body body = _meshes.Get(model);
        _drawn.Add(new Drawn(body, body.Full, Keep(joints), joints.Length, joints[0].GetDeterminant() < 0, true, default, 0, false, default));
        _toon.Begin(eye.Both, eye.At, new Vector2(size), 2.5f * size / 176, Palette.Ink.ToVector(), Indoors, default);
        Rlgl.EnableDepthTest();
        foreach (Mesh mesh in body.Full)
        {
            _toon.DrawLit(mesh, Rows(_drawn[0]), _drawn[0].Mirrored, default);
            _toon.DrawOutline(mesh, Rows(_drawn[0]), _drawn[0].Mirrored, default);
        }
        _toon.End();
        Rlgl.DisableDepthTest();
    }

    private void Add(ModelInstance view, Body body, bool coarse, in Eye eye)
    {
        ReadOnlySpan<Matrix4x4> joints = view.GetJointMatrices();
        if (joints.IsEmpty)
            return;
        EngineColor grey = view.GetEffect(ModelEffect.Grayscale), fade = view.GetEffect(ModelEffect.Fade), through = view.GetEffect(ModelEffect.Silhouette);
        var dye = new Dye(view.GetEffect(ModelEffect.Tint).ToVector4(), view.GetEffect(ModelEffect.Flash).ToVector4(),
            view.GetEffect(ModelEffect.Rim).ToVector4(), view.GetEffect(ModelEffect.Outline).ToVector4(),
            grey.A, fade.A, view.GetEffect(ModelEffect.Dissolve).ToVector4());
        if (dye.Fade >= 1 || dye.Dissolve.W >= 1)
            return;
        // Who shows through giants hides nobody, however tall: it would show through itself.
        bool hides = !view.Object.IsStatic && view.Height >= Giant && through.A <= 0;
        _drawn.Add(new Drawn(body, coarse ? body.Coarse : body.Full, Keep(joints), joints.Length, joints[0].GetDeterminant() < 0, !view.Object.IsStatic, dye,
            Vector3.Dot(joints[0].Translation - eye.At, eye.Ahead), hides, through.ToVector4()));
    }

    private static bool IsNear(ModelInstance view, Body body, in Eye eye)
    {
        SceneObject place = view.Object;
        Vec3 scale = place.WorldScale;
        float size = MathF.Max(MathF.Abs(scale.X), MathF.Max(MathF.Abs(scale.Y), MathF.Abs(scale.Z)));
        // Figures bend and turn about their feet, so what counts is how far they reach from there.
        return eye.Sees(CoordinateSystems.ToRenderSpace(place.WorldPosition), (body.Middle.Length() + body.Reach) * size);
    }

    private void DrawShadows(Floor floor, Camera camera, in Eye eye)
    {
        Vector2 slant = new Vector2(_day.Sun.X, _day.Sun.Z) * (-Lean / MathF.Max(_day.Sun.Y, 0.1f));
        float middle = -(floor.Front + floor.Back) / 2, half = MathF.Abs(floor.Back - floor.Front) / 2;
        long sign = StillSign(camera);
        if (sign != _stillSign || MathF.Abs(eye.At.X - _still.Area.X) > StillReach - MovingReach)
        {
            _stillSign = sign;
            DrawStillShadows(camera, new Vector4(eye.At.X, middle, StillReach, half), slant);
        }
        _moving.Begin(_toon, new Vector4(eye.At.X, middle, MovingReach, half), slant);
        foreach (ref readonly Drawn d in Span())
            if (d.Moves && d.Dye.Fade < 0.5f)
                foreach (Mesh mesh in d.Body.Coarse)
                    _toon.DrawShadow(mesh, Rows(d));
        ShadowMask.End(_toon);
    }

    private void DrawStillShadows(Camera camera, Vector4 area, Vector2 slant)
    {
        _still.Begin(_toon, area, slant);
        foreach (ModelInstance view in RenderList.Models)
        {
            if (!IsStill(view, camera) || MathF.Abs(view.Object.WorldPosition.X - area.X) > StillReach + 5)
                continue;
            ReadOnlySpan<Matrix4x4> joints = view.GetJointMatrices();
            var rows = new Vector4[joints.Length * 3];
            ToRows(joints, rows);
            foreach (Mesh mesh in _meshes.Get(view.Model!).Coarse)
                _toon.DrawShadow(mesh, rows);
        }
        ShadowMask.End(_toon);
    }

    /// <summary>Another number when other still things are there.</summary>
    private static long StillSign(Camera camera)
    {
        long sign = 1;
        foreach (ModelInstance view in RenderList.Models)
            if (IsStill(view, camera))
                sign = sign * 31 + view.Object.Id;
        return sign;
    }

    private static bool IsStill(ModelInstance view, Camera camera) =>
        view is { Visible: true, Model: not null, Object.IsStatic: true } && (camera.CullingMask & 1u << view.Object.Layer) != 0;

    /// <summary>Nothing hides these lines: a box is of most interest where it lies inside a figure.</summary>
    private static void DrawSketch()
    {
        if (RenderList.DebugLines.Count == 0)
            return;
        Rlgl.SetTexture(Rlgl.GetTextureIdDefault());
        foreach (DebugLine line in RenderList.DebugLines)
            Raylib.DrawLine3D(CoordinateSystems.ToRenderSpace(line.From), CoordinateSystems.ToRenderSpace(line.To), Colors.From(line.Color));
        Rlgl.SetLineWidth(2);
        Rlgl.DrawRenderBatchActive();
        Rlgl.SetLineWidth(1);
    }

    private ReadOnlySpan<Drawn> Span() => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_drawn);

    private ReadOnlySpan<Vector4> Rows(in Drawn d) => _rows.AsSpan(d.From, d.Count * 3);

    private int Keep(ReadOnlySpan<Matrix4x4> joints)
    {
        int from = _used;
        _used += joints.Length * 3;
        if (_used > _rows.Length)
            Array.Resize(ref _rows, _used * 2);
        ToRows(joints, _rows.AsSpan(from));
        return from;
    }

    /// <summary>A joint's matrix as the three rows that make a point.</summary>
    private static void ToRows(ReadOnlySpan<Matrix4x4> joints, Span<Vector4> rows)
    {
        for (int i = 0; i < joints.Length; i++)
        {
            ref readonly Matrix4x4 m = ref joints[i];
            rows[i * 3] = new Vector4(m.M11, m.M21, m.M31, m.M41);
            rows[i * 3 + 1] = new Vector4(m.M12, m.M22, m.M32, m.M42);
            rows[i * 3 + 2] = new Vector4(m.M13, m.M23, m.M33, m.M43);
        }
    }
}
