/*
 * Turns the registered effects into camera-facing and floor shapes, and picks one light for the
 * scene. Prepare must run before Draw for each view, because it stores the camera axes, the
 * culling mask and the list of visible parts that Draw reads. Lamp parts never enter that list and
 * only compete to be the returned light. Draw walks the list once per pass, and GetPass assigns
 * each part to exactly one pass. The methods for the single kinds of part compute positions, sizes
 * and colours, and leave the vertices to FlatShapeRenderer.
 */
using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.Models;

/// <summary>Draws visual effects in several passes: floor effects, depth-tested effects, overlays and additive glows.</summary>
internal sealed class EffectRenderer
{
    /// <summary>
    /// The order of these values has no effect. Draw decides the order of the passes.
    /// </summary>
    private enum DrawPass { Floor, DepthTested, Overlay, Additive }

    /// <summary>
    /// The constructor uploads a glow texture, so an EffectRenderer can be created only once the
    /// graphics context exists.
    /// </summary>
    private readonly FlatShapeRenderer _shapeRenderer = new();
    /// <summary>
    /// Refilled for each particle part and read straight away, which avoids a new list per part.
    /// The trail buffer below works the same way.
    /// </summary>
    private readonly List<Particle> _particleBuffer = [];
    private readonly List<TrailCrossSection> _trailSectionBuffer = [];
    /// <summary>
    /// Holds the progress measured in Prepare, so that all passes of a frame draw a part at the
    /// same moment of its life.
    /// </summary>
    private readonly List<(EffectInstance Effect, EffectPart Part, float Progress)> _visibleParts = [];
    private uint _cullingMask;

    /// <summary>
    /// Collects the visible effects and returns the one effect light to render: a flash if there is one, otherwise the looping light with the largest range.
    /// </summary>
    public DynamicLight Prepare(in Viewpoint viewpoint, uint cullingMask)
    {
        _shapeRenderer.SetCameraAxes(viewpoint.Forward, viewpoint.Right, viewpoint.Up);
        _cullingMask = cullingMask;
        _visibleParts.Clear();
        // If no lamp qualifies, this default with range 0 is returned. Its zero range also lets
        // the first visible looping light replace it.
        DynamicLight brightest = default;
        bool isFlash = false;
        foreach (EffectInstance effect in RenderRegistry.Effects)
        {
            // The shift binds tighter than the &, so layer 3 tests bit 8 of the mask.
            if ((cullingMask & 1u << effect.SceneObject.Layer) == 0)
                continue;
            foreach (EffectPart part in effect.Parts)
            {
                float progress = effect.GetProgress(part);
                // Never skip particle emitters and trails, because their particles and ribbons can still be visible after the part has ended.
                bool canOutliveItself = part.Kind is EffectPartKind.Burst or EffectPartKind.Stream or EffectPartKind.Trail;
                if (!canOutliveItself && progress is < 0 or > 1)
                    continue;
                if (part.Kind != EffectPartKind.Lamp)
                {
                    _visibleParts.Add((effect, part, progress));
                    continue;
                }
                DynamicLight light = CreateLight(effect, part, progress);
                // A visible flash replaces whatever was chosen before, so the last one wins. A
                // looping light loses to any flash and to a larger range. With a looping range of
                // 6, a flash of 2 and a looping range of 9, in that order, the flash is returned.
                if (!viewpoint.IsSphereVisible(light.Position, light.Range) || effect.IsLooping && (isFlash || light.Range < brightest.Range))
                    continue;
                (brightest, isFlash) = (light, !effect.IsLooping);
            }
        }
        return brightest;
    }

    /// <summary>
    /// The passes don't write depth, so later shapes blend over earlier ones. Floor markers
    /// therefore come first, and overlays, which ignore depth, come after the depth-tested parts.
    /// </summary>
    public void Draw(in Viewpoint viewpoint)
    {
        Draw(DrawPass.Floor, BlendMode.Alpha, false);
        Draw(DrawPass.DepthTested, BlendMode.Alpha, false);
        Draw(DrawPass.Overlay, BlendMode.Alpha, true);
        // This pass is opened by hand instead of through the pass overload, because the glows of
        // point lights share it with the additive parts.
        FlatShapeRenderer.Begin(BlendMode.Additive, false);
        foreach (PointLight pointLight in RenderRegistry.PointLights)
            if ((_cullingMask & 1u << pointLight.SceneObject.Layer) != 0)
                DrawPointLightGlow(pointLight, viewpoint);
        foreach (var (effect, part, progress) in _visibleParts)
            if (GetPass(part) == DrawPass.Additive)
                Draw(effect, part, progress);
        FlatShapeRenderer.End();
    }

    /// <summary>
    /// Begins the pass at the first matching part, so that an empty pass costs no batch flush or
    /// state change. End must run only if Begin did.
    /// </summary>
    private void Draw(DrawPass pass, BlendMode mode, bool ignoresDepth)
    {
        bool hasBegun = false;
        foreach (var (effect, part, progress) in _visibleParts)
        {
            // GetPass tests its cases from top to bottom: a soft horizontal flash belongs to the
            // floor pass, and a soft burst that is depth-tested is not additive.
            if (GetPass(part) != pass)
                continue;
            if (!hasBegun)
                FlatShapeRenderer.Begin(mode, ignoresDepth);
            hasBegun = true;
            Draw(effect, part, progress);
        }
        if (hasBegun)
            FlatShapeRenderer.End();
    }

    /// <summary>
    /// Returns the pass that draws the given part of an effect. Only soft glows use additive blending, because other shapes would turn white in front of a
    /// bright sky.
    /// </summary>
    private static DrawPass GetPass(EffectPart part) => part.Kind switch
    {
        EffectPartKind.Mark or EffectPartKind.Cracks => DrawPass.Floor,
        EffectPartKind.Ring or EffectPartKind.Flash when part.IsHorizontal => DrawPass.Floor,
        EffectPartKind.Trail => DrawPass.DepthTested,
        _ when part.IsDepthTested => DrawPass.DepthTested,
        EffectPartKind.Flash or EffectPartKind.Burst or EffectPartKind.Stream when part.Shape == EffectPartShape.Soft => DrawPass.Additive,
        _ => DrawPass.Overlay,
    };

    /// <summary>
    /// For a lamp, Size.X and Size.Y are the ranges at the start and the end. Sizes of 4 and 0 give
    /// a range of 3 at progress 0.25. The opacity becomes brightness, because it is multiplied into
    /// the colour.
    /// </summary>
    private static DynamicLight CreateLight(EffectInstance effect, EffectPart part, float progress)
    {
        EngineColor color = EngineColor.Lerp(part.Color, part.EndColor, progress);
        return new DynamicLight((part.Matrix * effect.GetRenderMatrix()).Translation, float.Lerp(part.Size.X, part.Size.Y, progress),
            color.ToVector3() * color.A);
    }

    /// <summary>Draws a glow around a light source and another one on the floor below it.</summary>
    private void DrawPointLightGlow(PointLight pointLight, in Viewpoint viewpoint)
    {
        Vector3 position = CoordinateSystems.ToRenderSpace(pointLight.SceneObject.WorldPosition);
        // The larger floor glow reaches no further than the range, so one sphere test covers both
        // glows.
        if (!viewpoint.IsSphereVisible(position, pointLight.Range))
            return;
        Color light = ColorHelper.FromEngineColor(pointLight.Color);
        // DrawGlow trims its quad to 0.8 of the given radius. For a range of 5, this glow reaches
        // 5 * 0.48 * 0.8 = 1.92, and the one on the floor reaches 4.
        _shapeRenderer.DrawGlow(position, pointLight.Range * 0.48f, light);
        _shapeRenderer.DrawGlow(position with { Y = 0.02f }, Vector3.UnitX * pointLight.Range, -Vector3.UnitZ * pointLight.Range, light);
    }

    private void Draw(EffectInstance effect, EffectPart part, float progress)
    {
        // Vectors are rows here, so the matrix of the part applies first and that of the effect
        // second.
        Matrix4x4 transform = part.Matrix * effect.GetRenderMatrix();
        // The determinant is the volume factor, and its cube root is a single average scale: axis
        // scales of 1, 2 and 4 give 8 and then 2. Abs keeps mirrored effects positive.
        float scale = MathF.Cbrt(MathF.Abs(transform.GetDeterminant()));
        // Progress can lie outside 0 to 1 for emitters and trails, but their cases below don't use
        // these interpolated values.
        float size = float.Lerp(part.Size.X, part.Size.Y, progress) * scale, width = float.Lerp(part.Width.X, part.Width.Y, progress) * scale;
        Color color = ColorHelper.FromEngineColor(EngineColor.Lerp(part.Color, part.EndColor, progress));
        Vector3 position = transform.Translation;
        switch (part.Kind)
        {
            case EffectPartKind.Flash:
                DrawFlash(part, position, size, color);
                break;
            case EffectPartKind.Star:
                // DrawSpike measures the width from the centre line to one side, hence the
                // halving. The object's ID as seed keeps the rotation the same from frame to
                // frame.
                DrawStar(part, position, size, width / 2, color, effect.SceneObject.Id);
                break;
            case EffectPartKind.Ring:
                DrawRing(part, position, size, width, color);
                break;
            case EffectPartKind.Burst or EffectPartKind.Stream:
                DrawParticles(effect, part);
                break;
            case EffectPartKind.Trail:
                DrawTrail(effect, part);
                break;
            // This case must stay above the plain Mark case, which would otherwise match attack
            // warnings too.
            case EffectPartKind.Mark when part.IsAttackWarning:
                DrawAttackWarning(part, transform, scale, effect.Age, progress);
                break;
            case EffectPartKind.Mark:
                DrawFloorIndicator(part, transform, scale, size, color, color.MultiplyAlpha(0.75f), 0, 1);
                break;
            case EffectPartKind.Cracks:
                DrawCracks(part, position, size, width / 2, color, effect.SceneObject.Id);
                break;
        }
    }

    private void DrawFlash(EffectPart part, Vector3 position, float size, Color color)
    {
        // An inner radius of 0 makes the ring a filled disc that fades towards its rim. The small
        // lift keeps it from z-fighting with the floor.
        if (part.IsHorizontal)
            _shapeRenderer.DrawFloorRing(position with { Y = position.Y + 0.02f }, 0, size, color, color.MultiplyAlpha(0));
        else if (part.Shape == EffectPartShape.Soft)
            _shapeRenderer.DrawGlow(position, size, color);
        else
            _shapeRenderer.DrawDisc(position, size, ColorHelper.Lerp(color, Color.White, 0.6f) with { A = color.A }, color);
    }

    /// <summary>Draws a star with rays of different lengths. The seed determines its rotation.</summary>
    private void DrawStar(EffectPart part, Vector3 position, float size, float halfWidth, Color color, int seed)
    {
        int rays = (int)Math.Clamp(part.Count, 3, 32);
        // Lerp also blends the opacity, so the original one is put back and the star still fades
        // with its part.
        Color core = ColorHelper.Lerp(color, ColorHelper.FromEngineColor(Palette.Cream), 0.75f) with { A = color.A };
        for (int i = 0; i < rays; i++)
        {
            // Eight rays get the lengths 1, 0.3, 0.55, 0.3, 1, 0.3, 0.55 and 0.3 times the size.
            float length = size * (i % 4 == 0 ? 1 : i % 2 == 0 ? 0.55f : 0.3f);
            // Seed 3 gives 141 % 50 - 25 = 16 degrees as the angle of the first ray. The others
            // follow at equal steps.
            _shapeRenderer.DrawSpike(position, seed * 47 % 50 - 25 + i * 360f / rays, length, halfWidth, core, color.MultiplyAlpha(0.2f));
        }
    }

    private void DrawRing(EffectPart part, Vector3 position, float size, float width, Color color)
    {
        // A size of 1 and a width of 0.3 leave a hole of radius 0.7. If the width exceeds the
        // size, the hole closes and the ring is drawn as a disc.
        float innerRadius = MathF.Max(0, size - width);
        if (part.IsHorizontal)
            _shapeRenderer.DrawFloorRing(position with { Y = position.Y + 0.02f }, innerRadius, size, color.MultiplyAlpha(0), color);
        else
            _shapeRenderer.DrawRing(position, innerRadius, size, color.MultiplyAlpha(0), color);
    }

    private void DrawParticles(EffectInstance effect, EffectPart part)
    {
        effect.GetParticles(part, _particleBuffer);
        // The span reads the particles in place without copying them. The list must not grow or
        // shrink during this loop.
        foreach (ref readonly Particle p in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_particleBuffer))
        {
            Color color = ColorHelper.FromEngineColor(p.Color);
            // A sliver needs a direction to stretch along. One that is almost at rest is drawn as
            // a disc, because normalizing a zero velocity gives NaN.
            if (part.Shape == EffectPartShape.Soft)
                _shapeRenderer.DrawGlow(p.Position, p.Size, color);
            else if (part.Shape == EffectPartShape.Sliver && p.Velocity.LengthSquared() > 1e-6f)
                DrawStretchedParticle(p, color);
            else
                _shapeRenderer.DrawDisc(p.Position, p.Size, color, color.MultiplyAlpha(0.9f));
        }
    }

    private void DrawStretchedParticle(in Particle p, Color color)
    {
        // Half the length of the streak. At speed 10 and size 0.05, it is 0.35 + 0.05 = 0.4, so
        // slow particles still keep their own size.
        Vector3 direction = Vector3.Normalize(p.Velocity), along = p.Velocity * 0.035f + direction * p.Size;
        // The cross product is perpendicular to both the motion and the view, which turns the flat
        // side to the camera. It vanishes when the particle moves along the view direction, so the
        // camera's right axis stands in.
        Vector3 side = Vector3.Cross(_shapeRenderer.Forward, direction);
        side = side.LengthSquared() > 1e-6f ? Vector3.Normalize(side) * p.Size : _shapeRenderer.Right * p.Size;
        // The corners run from tail to side to head to side and form a diamond with a faint tail.
        _shapeRenderer.DrawQuad(p.Position - along, p.Position + side, p.Position + along, p.Position - side, color.MultiplyAlpha(0.2f), color, color, color);
    }

    /// <summary>Draws the trail of a weapon, with a bright edge along the path of the weapon's tip.</summary>
    private void DrawTrail(EffectInstance effect, EffectPart part)
    {
        effect.GetTrailCrossSections(part, _trailSectionBuffer);
        Color rim = ColorHelper.FromEngineColor(Palette.Cream);
        // Each step joins two neighbouring sections, so a trail with fewer than two sections draws
        // nothing.
        for (int i = 0; i + 1 < _trailSectionBuffer.Count; i++)
        {
            var (low0, tip0, light0) = GetTrailEndpointsAndBrightness(_trailSectionBuffer[i], part);
            var (low1, tip1, light1) = GetTrailEndpointsAndBrightness(_trailSectionBuffer[i + 1], part);
            // The bright rim takes the outer 22% of each section, and the coloured body starts
            // exactly where it ends, without a gap.
            Vector3 rim0 = Vector3.Lerp(tip0, low0, 0.22f), rim1 = Vector3.Lerp(tip1, low1, 0.22f);
            Color bright0 = rim.MultiplyAlpha(light0 * part.Color.A), bright1 = rim.MultiplyAlpha(light1 * part.Color.A);
            Color color0 = GetTrailColor(_trailSectionBuffer[i], part), color1 = GetTrailColor(_trailSectionBuffer[i + 1], part);
            _shapeRenderer.DrawQuad(tip0, rim0, rim1, tip1, bright0, bright0, bright1, bright1);
            _shapeRenderer.DrawQuad(rim0, low0, low1, rim1, color0.MultiplyAlpha(0.9f * light0), color0.MultiplyAlpha(0), color1.MultiplyAlpha(0),
                color1.MultiplyAlpha(0.9f * light1));
        }
    }

    /// <summary>Returns the colour of a trail section. Ignores the opacity of the end colour, because every trail fades out anyway.</summary>
    private static Color GetTrailColor(in TrailCrossSection section, EffectPart part) =>
        ColorHelper.FromEngineColor(EngineColor.Lerp(part.Color, part.EndColor, section.Progress) with { A = part.Color.A });

    /// <summary>
    /// Returns the endpoints and the brightness of a trail section. If there is no weapon, the width of the trail is taken from the effect part.
    /// </summary>
    private (Vector3 Low, Vector3 Tip, float Light) GetTrailEndpointsAndBrightness(in TrailCrossSection edge, EffectPart part)
    {
        // As the progress rises from 0 to 1, the lower end moves from 30% to 96% of the way to the
        // tip, so the ribbon narrows. At 0.5 it is at 63%, with a brightness of 0.75.
        if (edge.Base != edge.Tip)
            return (Vector3.Lerp(edge.Base, edge.Tip, 0.30f + edge.Progress * 0.66f), edge.Tip, 1 - edge.Progress * edge.Progress);
        // Both ends coincide here, so the section would have no area. It is spread along the
        // camera's up axis, half the width to each side.
        Vector3 side = _shapeRenderer.Up * (float.Lerp(part.Width.X, part.Width.Y, edge.Progress) / 2);
        return (edge.Base - side, edge.Tip + side, 1 - edge.Progress);
    }

    /// <summary>Marks the floor area that an attack will hit. The marker fills up until the attack hits.</summary>
    private void DrawAttackWarning(EffectPart part, in Matrix4x4 transform, float scale, float age, float progress)
    {
        // During the first 160 units of age, the marker fades in and grows from 80% to 100% of its
        // size. Only Size.X counts, so the marked area doesn't change with progress.
        float appear = Math.Clamp(age / 160, 0, 1), size = part.Size.X * scale * (0.8f + 0.2f * appear);
        // The pulse swings between 0.5 and 1, and faster as progress rises. The final highlight
        // starts at progress 0.88 and is full at 0.92.
        float pulse = 0.75f + 0.25f * MathF.Sin(age * 0.001f * (8 + progress * 16)), last = Math.Clamp((progress - 0.88f) * 25, 0, 1);
        Color gold = ColorHelper.FromEngineColor(Palette.Gold), cream = ColorHelper.FromEngineColor(Palette.Cream);
        Color fill = ColorHelper.FromEngineColor(part.Color), edge = ColorHelper.Lerp(ColorHelper.FromEngineColor(part.EndColor), gold, progress * 0.5f)
            .MultiplyAlpha(appear);
        // Three layers are drawn from back to front: the whole area faintly, the part filled up to
        // the current progress, and the border. The edge colour already contains the fade-in,
        // while the fill and cream colours still need it.
        DrawFloorIndicator(part, transform, scale, size, fill.MultiplyAlpha(0.22f * appear), fill.MultiplyAlpha(0.52f * appear), 0, 1);
        DrawFloorIndicator(part, transform, scale, size, edge.MultiplyAlpha(0.24f + 0.35f * last), ColorHelper.Lerp(edge, gold, last)
            .MultiplyAlpha(0.62f * pulse + 0.3f * last), 0, progress);
        DrawFloorIndicator(part, transform, scale, size, edge, cream.MultiplyAlpha(appear), 0.955f, 1);
        if (part.Shape == EffectPartShape.Fan)
            DrawFanEdges(part, transform, size, edge);
        if (part.Shape is not (EffectPartShape.Disc or EffectPartShape.Soft))
            return;
        // Twelve dashes of 15 degrees, one every 30 degrees, cover half the circle and turn slowly
        // with age.
        for (int i = 0; i < 12; i++)
            _shapeRenderer.DrawFloorRing(GetPositionAboveFloor(transform), size * 0.84f, size * 0.90f, edge, edge, i * 30 + age * 0.04f,
                i * 30 + age * 0.04f + 15);
    }

    private void DrawFanEdges(EffectPart part, in Matrix4x4 transform, float size, Color color)
    {
        Vector3 position = GetPositionAboveFloor(transform);
        // The right vector is forward turned by 90 degrees within the floor plane, so it needs no
        // normalizing.
        Vector3 forward = ProjectDirectionOntoFloor(transform, Vector3.UnitZ), right = new(-forward.Z, 0, forward.X);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // Angle is the full opening in degrees. Dividing by 360 instead of 180 also halves it:
            // 90 becomes a quarter of pi on each side.
            float angle = side * part.Angle * MathF.PI / 360;
            Vector3 along = forward * MathF.Cos(angle) + right * MathF.Sin(angle), across = new Vector3(-along.Z, 0, along.X) * (size * 0.022f);
            _shapeRenderer.DrawQuad(position - across, position + across, position + along * size + across, position + along * size - across, color, color,
                color,
                color);
        }
    }

    /// <summary>
    /// Draws a flat marker on the floor. <paramref name="size"/> already includes the scale of the effect. <paramref name="from"/> and <paramref name="to"/>
    /// are fractions of the size: 0 to 1 draws the whole marker, and 0.95 to 1 only its border.
    /// </summary>
    private void DrawFloorIndicator(EffectPart part, in Matrix4x4 transform, float scale, float size, Color innerColor, Color outerColor, float from,
        float to)
    {
        float halfWidth = part.Width.X * scale / 2;
        Vector3 position = GetPositionAboveFloor(transform);
        Vector3 forward = ProjectDirectionOntoFloor(transform, Vector3.UnitZ), right = new(-forward.Z, 0, forward.X);
        switch (part.Shape)
        {
            case EffectPartShape.Box:
                // A box is centred on the position, so it gets half the length. A lane starts at
                // the position and gets the full length.
                DrawRectangle(position, right * halfWidth, forward * size * 0.5f, innerColor, outerColor, from, to);
                break;
            case EffectPartShape.Lane or EffectPartShape.Arrow:
                DrawLaneIndicator(position, right * halfWidth, forward * size, innerColor, outerColor, from, to, part.Shape == EffectPartShape.Arrow);
                break;
            default:
                // Angles are measured from the forward direction, so a fan of 90 degrees runs from
                // -45 to 45. Other shapes become a full circle.
                float half = part.Shape == EffectPartShape.Fan ? part.Angle / 2 : 180;
                _shapeRenderer.DrawRing(position, size * from, size * to, innerColor, outerColor, forward, right, -half, half, 7);
                break;
        }
    }

    /// <summary>
    /// Draws a rectangular frame. <paramref name="from"/> and <paramref name="to"/> are its inner and outer sizes, as fractions of the full size.
    /// </summary>
    private void DrawRectangle(Vector3 position, Vector3 x, Vector3 z, Color innerColor, Color outerColor, float from, float to)
    {
        // The first corner is repeated at the end, so that the fourth side can read corner i + 1.
        ReadOnlySpan<(int X, int Z)> corners = [(-1, -1), (1, -1), (1, 1), (-1, 1), (-1, -1)];
        for (int i = 0; i < 4; i++)
        {
            // Each side is a quad between the inner and outer outline. When the inner fraction is
            // 0, the inner corners meet in the centre and the four sides fill the rectangle.
            Vector3 a = x * corners[i].X + z * corners[i].Z, b = x * corners[i + 1].X + z * corners[i + 1].Z;
            _shapeRenderer.DrawQuad(position + a * from, position + a * to, position + b * to, position + b * from, innerColor, outerColor, outerColor,
                innerColor);
        }
    }

    /// <summary>Draws a rectangular marker on the floor. If <paramref name="from"/> is greater than 0, only the outline of the marker is drawn.</summary>
    private void DrawLaneIndicator(Vector3 position, Vector3 side, Vector3 forward, Color innerColor, Color outerColor, float from, float to, bool hasArrowhead)
    {
        if (from > 0)
        {
            Vector3 center = position + forward * 0.5f;
            // The border has its own fixed fraction of 0.97. The exact values of the two fractions
            // aren't used here, and no arrowhead is drawn.
            DrawRectangle(center, side, forward * 0.5f, innerColor, outerColor, 0.97f, 1);
            return;
        }
        // The lane fills from its start towards its end. An arrowhead sits on the moving end and
        // reaches another 0.2 of the length beyond it, so a full lane ends at 1.2.
        Vector3 end = position + forward * to;
        _shapeRenderer.DrawQuad(position - side, position + side, end + side, end - side, innerColor, innerColor, outerColor, outerColor);
        if (hasArrowhead)
            _shapeRenderer.DrawTriangle(end - side * 1.6f, end + side * 1.6f, end + forward * 0.2f, outerColor, outerColor, outerColor);
    }

    private void DrawCracks(EffectPart part, Vector3 position, float size, float halfWidth, Color color, int seed)
    {
        const int segmentCount = 4;
        // The same seed in each frame repeats the same cracks, which would otherwise flicker. An
        // added or reordered random call changes the shape of the cracks drawn after it.
        var random = new Random(seed);
        int count = (int)Math.Clamp(part.Count, 1, 40);
        position.Y += 0.02f;
        for (int i = 0; i < count; i++)
        {
            float angle = i * MathF.Tau / count + GetRandomInRange(-0.2f, 0.2f), length = size * GetRandomInRange(0.55f, 1.05f);
            Vector3 previous = position;
            for (int k = 1; k <= segmentCount; k++)
            {
                float segmentAngle = angle + GetRandomInRange(-0.16f, 0.16f);
                // Points are measured from the centre and not from the previous point, so a crack
                // zigzags around its ray and gets a quarter of its length further with each
                // segment.
                Vector3 next = position + new Vector3(MathF.Cos(segmentAngle), 0, MathF.Sin(segmentAngle)) * (length * k / segmentCount);
                Vector3 along = Vector3.Normalize(next - previous), side = new Vector3(-along.Z, 0, along.X) * halfWidth;
                // The width tapers evenly: the first segment goes from 1 to 0.75 of it, and the
                // last from 0.25 to a point.
                float near = 1 - (k - 1f) / segmentCount, far = 1 - k / (float)segmentCount;
                _shapeRenderer.DrawQuad(previous - side * near, previous + side * near, next + side * far, next - side * far, color, color, color, color);
                previous = next;
            }
        }

        float GetRandomInRange(float low, float high) => low + (high - low) * random.NextSingle();
    }

    /// <summary>Returns a position slightly above the floor to avoid z-fighting.</summary>
    private static Vector3 GetPositionAboveFloor(in Matrix4x4 transform) => transform.Translation + new Vector3(0, 0.02f, 0);

    private static Vector3 ProjectDirectionOntoFloor(in Matrix4x4 transform, Vector3 direction)
    {
        // TransformNormal leaves out the translation, as a direction needs. Dropping Y flattens a
        // tilted direction onto the floor.
        Vector3 floorDirection = Vector3.TransformNormal(direction, transform) with { Y = 0 };
        // A direction that points almost straight up or down has no usable floor part. The X axis
        // replaces it, because normalizing a zero vector would give NaN.
        return floorDirection.LengthSquared() > 1e-8f ? Vector3.Normalize(floorDirection) : Vector3.UnitX;
    }
}
