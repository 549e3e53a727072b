using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering;

/// <summary>Renders the scene as seen by a camera: models, the floor with its shadows, and effects.</summary>
/// <param name="isSoftwareRendered">Whether frames are rendered by the CPU. If so, crowds are drawn with less detail.</param>
internal sealed class SceneRenderer(bool isSoftwareRendered)
{
    /// <summary>Shortens shadows, so that they do not extend far from their models.</summary>
    private const float ShadowLengthFactor = 0.3f;

    /// <summary>
    /// If more than CrowdThreshold moving models are visible, the software renderer draws only FullDetailCountInCrowd of them in full detail.
    /// </summary>
    private const int CrowdThreshold = 24, FullDetailCountInCrowd = 4;

    /// <summary>
    /// Half the width of the floor area that the texture for moving shadows covers, in metres. It is larger in very wide windows.
    /// </summary>
    private const float MinShadowAreaHalfWidth = 10.5f;

    /// <summary>The additional width of the texture for static shadows on each side. Because of it, this texture is rarely redrawn.</summary>
    private const float StaticShadowMargin = 13.5f;

    /// <summary>The minimum height of occluders, in metres. Occluders are moving models that can hide other units.</summary>
    private const float MinOccluderHeight = 2.4f;

    private readonly record struct DrawItem(ModelMeshSet MeshSet, Mesh[] Meshes, int FirstJointMatrixRow, int JointCount, bool IsMirrored, bool IsMoving,
        ModelColorEffects ColorEffects,
        float Depth, bool IsOccluder, Vector4 Silhouette);

    /// <summary>The lighting for portraits and for models in the UI.</summary>
    private static readonly SceneLighting DefaultLighting = SceneLighting.FromEnvironment(new SceneEnvironment());

    private readonly ToonShader _toonShader = new();
    private readonly ModelMeshCache _meshCache = new();
    private readonly FloorRenderer _floorRenderer = new();
    private readonly EffectRenderer _effectRenderer = new();
    private readonly ShadowMask _dynamicShadows = new(1024), _staticShadows = new(2048);
    private readonly List<DrawItem> _drawItems = [];
    private readonly List<Vector2> _movingModelViewportPositions = [];
    private Vector4[] _jointMatrixRows = new Vector4[4096];
    private int _usedJointMatrixRowCount, _dynamicModelCount;
    private long _staticModelsHash;
    private SceneLighting _lighting;
    private Floor? _floor;
    private DynamicLight _dynamicLight;

    /// <summary>The screen positions of the feet of moving models, from (0, 0) at the top left to (1, 1) at the bottom right.</summary>
    public ReadOnlyList<Vector2> MovingModelViewportPositions => new(_movingModelViewportPositions);

    public void Preload(Model model) => _meshCache.Get(model);
    public void Preload(Floor floor) => _floorRenderer.Prepare(floor);
    public void Unload(Model model) => _meshCache.Unload(model);

    /// <summary>
    /// Prepares models, effects and shadows for <see cref="Draw"/>. Must not be called while a render target is active, because shadows are drawn to a render
    /// target of their own.
    /// </summary>
    /// <param name="includesStage">Whether to draw the floor and use the scene's lighting.</param>
    public void Prepare(Camera camera, in Viewpoint viewpoint, bool includesStage)
    {
        _lighting = includesStage ? SceneLighting.FromEnvironment(World.Environment) : DefaultLighting;
        _floor = includesStage ? World.Environment.Floor : null;
        _dynamicLight = _effectRenderer.Prepare(viewpoint, camera.CullingMask);
        _drawItems.Clear();
        bool isCrowded = isSoftwareRendered && _dynamicModelCount > CrowdThreshold;
        _movingModelViewportPositions.Clear();
        _usedJointMatrixRowCount = 0;
        int movingCount = 0;
        foreach (ModelInstance view in RenderRegistry.Models)
        {
            if (view is not { Visible: true, Model: { } model } || (camera.CullingMask & 1u << view.SceneObject.Layer) == 0)
                continue;
            ModelMeshSet meshSet = _meshCache.Get(model);
            if (!IsInView(view, meshSet, viewpoint))
                continue;
            if (!view.SceneObject.IsStatic)
            {
                movingCount++;
                _movingModelViewportPositions.Add(viewpoint.ToViewport(CoordinateSystems.ToRenderSpace(view.SceneObject.WorldPosition)));
            }
            AddModel(view, meshSet, isCrowded && movingCount > FullDetailCountInCrowd && !view.SceneObject.IsStatic, viewpoint);
        }
        if (includesStage)
            _dynamicModelCount = movingCount;
        // Draw occluders first, because the silhouettes of hidden units are drawn over them. Draw all other models from front to back to avoid overdraw.
        _drawItems.Sort(static (a, b) => a.IsOccluder == b.IsOccluder ? a.Depth.CompareTo(b.Depth) : a.IsOccluder ? -1 : 1);
        if (_floor != null)
            UpdateShadowMasks(_floor, camera, viewpoint);
    }

    public void Draw(in Viewpoint viewpoint, int width, int height)
    {
        _toonShader.Begin(viewpoint.ViewProjection, viewpoint.Position, new Vector2(width, height), 2.1f * height / 720, Palette.Ink.ToVector3(), _lighting,
            _dynamicLight);
        Rlgl.DrawRenderBatchActive();
        Rlgl.SetMatrixProjection(Matrix4x4.Transpose(viewpoint.Projection));
        Rlgl.SetMatrixModelView(Matrix4x4.Transpose(viewpoint.View));
        Rlgl.EnableDepthTest();
        bool isOccluder = false;
        foreach (ref readonly DrawItem d in GetDrawItems())
        {
            if (isOccluder && !d.IsOccluder)
                DrawSilhouettes();
            isOccluder = d.IsOccluder;
            foreach (Mesh mesh in d.Meshes)
                _toonShader.DrawLitMesh(mesh, GetJointMatrixRows(d), d.IsMirrored, d.ColorEffects);
        }
        foreach (ref readonly DrawItem d in GetDrawItems())
            if (d.IsMoving)
                foreach (Mesh mesh in d.Meshes)
                    _toonShader.DrawOutline(mesh, GetJointMatrixRows(d), d.IsMirrored, d.ColorEffects);
        _toonShader.End();
        if (_floor != null)
            _floorRenderer.Draw(_floor, _lighting, _dynamicLight, _dynamicShadows, _staticShadows);
        _effectRenderer.Draw(viewpoint);
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableDepthTest();
        DrawDebugLines();
    }

    /// <summary>
    /// Draws the silhouettes of units over the occluders. Must be called before the units are drawn, so that their visible parts cover the silhouettes.
    /// </summary>
    private void DrawSilhouettes()
    {
        _toonShader.End();
        Rlgl.DisableDepthTest();
        // Draw dark silhouettes with a coloured outline, so that they stand out against any background.
        foreach (ref readonly DrawItem d in GetDrawItems())
            if (d.Silhouette.W > 0)
                foreach (Mesh mesh in d.Meshes)
                    _toonShader.DrawOutline(mesh, GetJointMatrixRows(d), d.IsMirrored, new ModelColorEffects { Outline = d.Silhouette with { W = 1 } });
        foreach (ref readonly DrawItem d in GetDrawItems())
            if (d.Silhouette.W > 0)
                foreach (Mesh mesh in d.Meshes)
                    _toonShader.DrawLitMesh(mesh, GetJointMatrixRows(d), d.IsMirrored,
                        new ModelColorEffects { Flash = new Vector4(Palette.Plum.ToVector3(), d.Silhouette.W) });
        _toonShader.End();
        Rlgl.EnableDepthTest();
    }

    /// <summary>Draws one model for a portrait.</summary>
    public void DrawSingleModel(Model model, ReadOnlySpan<Matrix4x4> joints, in Viewpoint viewpoint, int size)
    {
        _drawItems.Clear();
        _usedJointMatrixRowCount = 0;
        ModelMeshSet meshSet = _meshCache.Get(model);
        _drawItems.Add(new DrawItem(meshSet, meshSet.FullDetail, AppendJointMatrixRows(joints), joints.Length, joints[0].GetDeterminant() < 0, true, default, 0,
            false,
            default));
        _toonShader.Begin(viewpoint.ViewProjection, viewpoint.Position, new Vector2(size), 2.5f * size / 176, Palette.Ink.ToVector3(), DefaultLighting,
            default);
        Rlgl.EnableDepthTest();
        foreach (Mesh mesh in meshSet.FullDetail)
        {
            _toonShader.DrawLitMesh(mesh, GetJointMatrixRows(_drawItems[0]), _drawItems[0].IsMirrored, default);
            _toonShader.DrawOutline(mesh, GetJointMatrixRows(_drawItems[0]), _drawItems[0].IsMirrored, default);
        }
        _toonShader.End();
        Rlgl.DisableDepthTest();
    }

    private void AddModel(ModelInstance view, ModelMeshSet meshSet, bool usesLowDetail, in Viewpoint viewpoint)
    {
        ReadOnlySpan<Matrix4x4> joints = view.UpdateJointMatrices();
        if (joints.IsEmpty)
            return;
        EngineColor grayscale = view.GetEffectColor(ModelEffect.Grayscale), fade = view.GetEffectColor(ModelEffect.Fade),
            silhouette = view.GetEffectColor(ModelEffect.Silhouette);
        var colors = new ModelColorEffects(view.GetEffectColor(ModelEffect.Tint).ToVector4(), view.GetEffectColor(ModelEffect.Flash).ToVector4(),
            view.GetEffectColor(ModelEffect.Rim).ToVector4(), view.GetEffectColor(ModelEffect.Outline).ToVector4(),
            grayscale.A, fade.A, view.GetEffectColor(ModelEffect.Dissolve).ToVector4());
        if (colors.Fade >= 1 || colors.Dissolve.W >= 1)
            return;
        // A model with a silhouette must not be an occluder, because its silhouette would then be drawn over the model itself.
        bool isOccluder = !view.SceneObject.IsStatic && view.Height >= MinOccluderHeight && silhouette.A <= 0;
        _drawItems.Add(new DrawItem(meshSet, usesLowDetail ? meshSet.LowDetail
            : meshSet.FullDetail, AppendJointMatrixRows(joints), joints.Length, joints[0].GetDeterminant() < 0, !view.SceneObject.IsStatic, colors,
            Vector3.Dot(joints[0].Translation - viewpoint.Position, viewpoint.Forward), isOccluder, silhouette.ToVector4()));
    }

    private static bool IsInView(ModelInstance view, ModelMeshSet meshSet, in Viewpoint viewpoint)
    {
        SceneObject modelObject = view.SceneObject;
        Vec3 scale = modelObject.WorldScale;
        float size = MathF.Max(MathF.Abs(scale.X), MathF.Max(MathF.Abs(scale.Y), MathF.Abs(scale.Z)));
        // The bounding sphere is centred at the model's feet, because animations bend and rotate the model around that point.
        return viewpoint.IsSphereVisible(CoordinateSystems.ToRenderSpace(modelObject.WorldPosition), (meshSet.Center.Length() + meshSet.Radius) * size);
    }

    private void UpdateShadowMasks(Floor floor, Camera camera, in Viewpoint viewpoint)
    {
        Vector2 slant = new Vector2(_lighting.BacklightDirection.X,
            _lighting.BacklightDirection.Z) * (-ShadowLengthFactor / MathF.Max(_lighting.BacklightDirection.Y, 0.1f));
        float center = -(floor.Front + floor.Back) / 2, half = MathF.Abs(floor.Back - floor.Front) / 2;
        float halfWidth = MathF.Max(MinShadowAreaHalfWidth, viewpoint.GetHalfWidthAt(new Vector3(viewpoint.Position.X, 0, -floor.Back)));
        long hash = ComputeStaticModelsHash(camera);
        if (hash != _staticModelsHash
            || MathF.Abs(viewpoint.Position.X - _staticShadows.CoveredArea.X) > _staticShadows.CoveredArea.Z - halfWidth)
        {
            _staticModelsHash = hash;
            RedrawStaticShadowMask(camera, new Vector4(viewpoint.Position.X, center, halfWidth + StaticShadowMargin, half), slant);
        }
        _dynamicShadows.Begin(_toonShader, new Vector4(viewpoint.Position.X, center, halfWidth, half), slant);
        foreach (ref readonly DrawItem d in GetDrawItems())
            if (d.IsMoving && d.ColorEffects.Fade < 0.5f)
                foreach (Mesh mesh in d.MeshSet.LowDetail)
                    _toonShader.DrawShadow(mesh, GetJointMatrixRows(d));
        ShadowMask.End(_toonShader);
    }

    private void RedrawStaticShadowMask(Camera camera, Vector4 area, Vector2 slant)
    {
        _staticShadows.Begin(_toonShader, area, slant);
        foreach (ModelInstance view in RenderRegistry.Models)
        {
            if (!IsVisibleStaticModel(view, camera) || MathF.Abs(view.SceneObject.WorldPosition.X - area.X) > area.Z + 5)
                continue;
            ReadOnlySpan<Matrix4x4> joints = view.UpdateJointMatrices();
            var rows = new Vector4[joints.Length * 3];
            WriteJointMatrixRows(joints, rows);
            foreach (Mesh mesh in _meshCache.Get(view.Model!).LowDetail)
                _toonShader.DrawShadow(mesh, rows);
        }
        ShadowMask.End(_toonShader);
    }

    /// <summary>Returns a hash of all visible static models. Static shadows are redrawn when it changes.</summary>
    private static long ComputeStaticModelsHash(Camera camera)
    {
        long hash = 1;
        foreach (ModelInstance view in RenderRegistry.Models)
            if (IsVisibleStaticModel(view, camera))
                hash = hash * 31 + view.SceneObject.Id;
        return hash;
    }

    private static bool IsVisibleStaticModel(ModelInstance view, Camera camera) =>
        view is { Visible: true, Model: not null, SceneObject.IsStatic: true } && (camera.CullingMask & 1u << view.SceneObject.Layer) != 0;

    /// <summary>Draws debug lines on top of the models, because hitboxes are often inside them.</summary>
    private static void DrawDebugLines()
    {
        if (RenderRegistry.DebugLines.Count == 0)
            return;
        Rlgl.SetTexture(Rlgl.GetTextureIdDefault());
        foreach (DebugLine line in RenderRegistry.DebugLines)
            Raylib.DrawLine3D(CoordinateSystems.ToRenderSpace(line.From), CoordinateSystems.ToRenderSpace(line.To), ColorHelper.FromEngineColor(line.Color));
        Rlgl.SetLineWidth(2);
        Rlgl.DrawRenderBatchActive();
        Rlgl.SetLineWidth(1);
    }

    private ReadOnlySpan<DrawItem> GetDrawItems() => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_drawItems);

    private ReadOnlySpan<Vector4> GetJointMatrixRows(in DrawItem d) => _jointMatrixRows.AsSpan(d.FirstJointMatrixRow, d.JointCount * 3);

    private int AppendJointMatrixRows(ReadOnlySpan<Matrix4x4> joints)
    {
        int from = _usedJointMatrixRowCount;
        _usedJointMatrixRowCount += joints.Length * 3;
        if (_usedJointMatrixRowCount > _jointMatrixRows.Length)
            Array.Resize(ref _jointMatrixRows, _usedJointMatrixRowCount * 2);
        WriteJointMatrixRows(joints, _jointMatrixRows.AsSpan(from));
        return from;
    }

    /// <summary>Transposes each joint matrix and stores its first three rows. The fourth row is always (0, 0, 0, 1).</summary>
    private static void WriteJointMatrixRows(ReadOnlySpan<Matrix4x4> joints, Span<Vector4> rows)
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
