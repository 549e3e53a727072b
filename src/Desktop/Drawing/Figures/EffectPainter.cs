/*
 * Paints the visible effects of a frame in four passes, from the floor up to added light. Prepare
 * must run before Draw: it turns the brush to the eye, keeps the layer mask and lists the parts to
 * draw, which Draw then walks once for each level. Each part goes to the method for its kind,
 * which works out corners and colours and hands them to the brush. Lamp parts are not drawn;
 * Prepare boils them down to the one glow that it returns.
 */
using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Drawing.Figures;

/// <summary>Draws effects in their order: marks on the floor, what figures can hide, what flies over everything, soft lights.</summary>
internal sealed class EffectPainter
{
    private enum Level { Floor, Among, Over, Light }

    private readonly SpaceBrush _brush = new();
    /// <summary>
    /// This list and the ribbon's are scratch space, handed to the view for one part at a time;
    /// nothing in them counts after that part is drawn.
    /// </summary>
    private readonly List<Particle> _particles = [];
    private readonly List<RibbonEdge> _ribbon = [];
    private readonly List<(EffectInstance View, EffectPart Part, float Share)> _seen = [];
    /// <summary>
    /// One bit for each layer: an object on layer 3 is seen when bit 3, worth 8, is set.
    /// </summary>
    private uint _sees;

    /// <summary>
    /// Takes stock of what can be seen from here, and answers the one light that effects throw on the stage: what flashes up, else the
    /// widest of those that stay, and of equals the newest.
    /// </summary>
    public Glow Prepare(in Eye eye, uint sees)
    {
        _brush.Face(eye.Ahead, eye.Right, eye.Up);
        _sees = sees;
        _seen.Clear();
        Glow brightest = default;
        bool isFlash = false;
        foreach (EffectInstance view in RenderList.Effects)
        {
            if ((sees & 1u << view.Object.Layer) == 0)
                continue;
            foreach (EffectPart part in view.Parts)
            {
                float share = view.GetProgress(part);
                // Particles outlive their part, also into the next round.
                bool particles = part.Kind is EffectKind.Burst or EffectKind.Stream;
                // Shares outside 0 to 1 mean that a part has not begun or is over. Trails may run
                // past 1, since their edges fade by their own progress, but are not drawn before
                // 0.
                if (!particles && (share < 0 || share > 1 && part.Kind != EffectKind.Trail))
                    continue;
                if (part.Kind != EffectKind.Lamp)
                {
                    _seen.Add((view, part, share));
                    continue;
                }
                Glow light = Light(view, part, share);
                // A light that does not loop replaces whatever was held. A looping one gives way
                // to a flash and to a wider reach: after loops of 5 and 3 the 5 stays, a flash of
                // 2 then takes over, and a later loop of 9 is passed by. Equal reach is not
                // smaller, so the later one wins.
                if (!eye.Sees(light.At, light.Reach) || view.IsLooping && (isFlash || light.Reach < brightest.Reach))
                    continue;
                (brightest, isFlash) = (light, !view.IsLooping);
            }
        }
        // With no lamp in sight this is the default glow, whose reach is 0.
        return brightest;
    }

    public void Draw(in Eye eye)
    {
        Draw(Level.Floor, BlendMode.Alpha, false);
        Draw(Level.Among, BlendMode.Alpha, false);
        Draw(Level.Over, BlendMode.Alpha, true);
        // Light is added last, on top of what the three passes before have painted. Lamps share
        // this one batch with the soft parts.
        SpaceBrush.Begin(BlendMode.Additive, false);
        foreach (PointLight lamp in RenderList.Lamps)
            if ((_sees & 1u << lamp.Object.Layer) != 0)
                DrawLamp(lamp, eye);
        foreach (var (view, part, share) in _seen)
            if (LevelOf(part) == Level.Light)
                Draw(view, part, share);
        SpaceBrush.End();
    }

    private void Draw(Level level, BlendMode mode, bool over)
    {
        // The brush begins only at the first part that fits, so a level without parts costs no
        // batch, and End is called only after a Begin.
        bool any = false;
        foreach (var (view, part, share) in _seen)
        {
            // LevelOf takes its first arm that fits, so a soft flash that lies flat belongs to the
            // floor and not to the lights.
            if (LevelOf(part) != level)
                continue;
            if (!any)
                SpaceBrush.Begin(mode, over);
            any = true;
            Draw(view, part, share);
        }
        if (any)
            SpaceBrush.End();
    }

    /// <summary>Bright colours that are added to a bright sky turn white, so only soft lights are added.</summary>
    private static Level LevelOf(EffectPart part) => part.Kind switch
    {
        EffectKind.Mark or EffectKind.Cracks => Level.Floor,
        EffectKind.Ring or EffectKind.Flash when part.Flat => Level.Floor,
        EffectKind.Trail => Level.Among,
        _ when part.IsOpaque => Level.Among,
        EffectKind.Flash or EffectKind.Burst or EffectKind.Stream when part.Shape == EffectShape.Soft => Level.Light,
        _ => Level.Over,
    };

    private static Glow Light(EffectInstance view, EffectPart part, float share)
    {
        // The colour is multiplied by its alpha, so a lamp that fades out also dims to black.
        EngineColor color = EngineColor.Lerp(part.Color, part.EndColor, share);
        return new Glow((part.Matrix * view.GetMatrix()).Translation, float.Lerp(part.Size.X, part.Size.Y, share), color.ToVector() * color.A);
    }

    /// <summary>A lantern's halo, and its pool of light on the floor.</summary>
    private void DrawLamp(PointLight lamp, in Eye eye)
    {
        Vector3 at = CoordinateSystems.ToRenderSpace(lamp.Object.WorldPosition);
        if (!eye.Sees(at, lamp.Range))
            return;
        Color light = Colors.From(lamp.Color);
        _brush.Glow(at, lamp.Range * 0.48f, light);
        // Spanned by the X and Z axes, this glow lies flat, at height 0.02 however high the lamp
        // hangs.
        _brush.Glow(at with { Y = 0.02f }, Vector3.UnitX * lamp.Range, -Vector3.UnitZ * lamp.Range, light);
    }

    private void Draw(EffectInstance view, EffectPart part, float share)
    {
        // The part's own matrix applies first, then that of the whole effect.
        Matrix4x4 place = part.Matrix * view.GetMatrix();
        // The determinant is the change in volume, so its cube root is the mean scale: doubling
        // all three axes gives 8, and so 2. Abs keeps mirrored effects from getting a negative
        // size.
        float scale = MathF.Cbrt(MathF.Abs(place.GetDeterminant()));
        float size = float.Lerp(part.Size.X, part.Size.Y, share) * scale, width = float.Lerp(part.Width.X, part.Width.Y, share) * scale;
        Color color = Colors.From(EngineColor.Lerp(part.Color, part.EndColor, share));
        Vector3 at = place.Translation;
        switch (part.Kind)
        {
            case EffectKind.Flash:
                Flash(part, at, size, color);
                break;
            case EffectKind.Star:
                // The object's id serves as seed, so a star keeps its turn from frame to frame;
                // cracks rely on the same.
                Star(part, at, size, width, color, view.Object.Id);
                break;
            case EffectKind.Ring:
                Ring(part, at, size, width, color);
                break;
            case EffectKind.Burst or EffectKind.Stream:
                Particles(view, part);
                break;
            case EffectKind.Trail:
                Trail(view, part);
                break;
            case EffectKind.Mark when part.IsHitWarning:
                // A warning takes the raw share, since its filling has to reach the rim exactly at
                // 1, and the age for its pulse.
                Warning(part, place, scale, view.Age, share);
                break;
            case EffectKind.Mark:
                Mark(part, place, size, color, color.Fade(0.75f), 0, 1);
                break;
            case EffectKind.Cracks:
                Cracks(part, at, size, width, color, view.Object.Id);
                break;
        }
    }

    private void Flash(EffectPart part, Vector3 at, float size, Color color)
    {
        // An inner radius of 0 makes the ring a full disc that fades out towards its edge.
        if (part.Flat)
            _brush.FloorRing(at with { Y = at.Y + 0.02f }, 0, size, color, color.Fade(0));
        else if (part.Shape == EffectShape.Soft)
            _brush.Glow(at, size, color);
        else
            _brush.Disc(at, size, Colors.Mix(color, Color.White, 0.6f) with { A = color.A }, color);
    }

    /// <summary>Long and short rays around a middle, turned differently for every effect.</summary>
    private void Star(EffectPart part, Vector3 at, float size, float width, Color color, int seed)
    {
        int rays = (int)Math.Clamp(part.Count, 3, 32);
        // Mix blends alpha too, so the effect's own alpha is put back; otherwise the core would
        // outlast the fading rays.
        Color core = Colors.Mix(color, Colors.From(Palette.Cream), 0.75f) with { A = color.A };
        for (int i = 0; i < rays; i++)
        {
            // Of four rays in a row the lengths are 1, 0.3, 0.55 and 0.3 of the size.
            float length = size * (i % 4 == 0 ? 1 : i % 2 == 0 ? 0.55f : 0.3f);
            // The seed turns the star by some degrees: id 1 gives 47 - 25 = 22, id 2 gives 94 % 50
            // - 25 = 19.
            _brush.Ray(at, seed * 47 % 50 - 25 + i * 360f / rays, length, width, core, color.Fade(0.2f));
        }
    }

    private void Ring(EffectPart part, Vector3 at, float size, float width, Color color)
    {
        // A ring wider than its radius closes to a disc instead of getting a negative inside.
        float inside = MathF.Max(0, size - width);
        if (part.Flat)
            _brush.FloorRing(at with { Y = at.Y + 0.02f }, inside, size, color.Fade(0), color);
        else
            _brush.Ring(at, inside, size, color.Fade(0), color);
    }

    private void Particles(EffectInstance view, EffectPart part)
    {
        view.GetParticles(part, _particles);
        // The span lets particles be read in place without copying; the list must not grow or
        // shrink during the loop. Their positions are used as they come, with no matrix applied
        // here.
        foreach (ref readonly Particle p in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_particles))
        {
            Color color = Colors.From(p.Color);
            // A sliver that hardly moves has no direction to be stretched along, so it falls
            // through to the disc.
            if (part.Shape == EffectShape.Soft)
                _brush.Glow(p.Position, p.Size, color);
            else if (part.Shape == EffectShape.Sliver && p.Velocity.LengthSquared() > 1e-6f)
                Sliver(p, color);
            else
                _brush.Disc(p.Position, p.Size, color, color.Fade(0.9f));
        }
    }

    private void Sliver(in Particle p, Color color)
    {
        // Half the length grows with speed: at speed 10 and size 0.1 it is 0.35 + 0.1 = 0.45 to
        // either side of the middle.
        Vector3 way = Vector3.Normalize(p.Velocity), along = p.Velocity * 0.035f + way * p.Size;
        Vector3 side = Vector3.Cross(_brush.Ahead, way);
        // A particle flying straight along the view has no sideways direction, so the cross
        // product vanishes and the eye's right stands in.
        side = side.LengthSquared() > 1e-6f ? Vector3.Normalize(side) * p.Size : _brush.Right * p.Size;
        _brush.Quad(p.Position - along, p.Position + side, p.Position + along, p.Position - side, color.Fade(0.2f), color, color, color);
    }

    /// <summary>The crescent that a weapon leaves: a bright rim at the tip's path, thinner the older it is.</summary>
    private void Trail(EffectInstance view, EffectPart part)
    {
        view.GetRibbon(part, _ribbon);
        Color color = Colors.From(part.Color), rim = Colors.From(Palette.Cream), clear = color.Fade(0);
        // Each pair of neighbouring edges spans one piece, so fewer than two edges draw nothing.
        for (int i = 0; i + 1 < _ribbon.Count; i++)
        {
            var (low0, tip0, light0) = Edge(_ribbon[i], part);
            var (low1, tip1, light1) = Edge(_ribbon[i + 1], part);
            // The outer 22 percent from the tip inwards is the bright rim; the rest fades to clear
            // at the low end.
            Vector3 rim0 = Vector3.Lerp(tip0, low0, 0.22f), rim1 = Vector3.Lerp(tip1, low1, 0.22f);
            // The rim's cream knows nothing of the part's alpha, so that is multiplied in; the
            // part's own colour already carries it.
            Color bright0 = rim.Fade(light0 * part.Color.A), bright1 = rim.Fade(light1 * part.Color.A);
            _brush.Quad(tip0, rim0, rim1, tip1, bright0, bright0, bright1, bright1);
            _brush.Quad(rim0, low0, low1, rim1, color.Fade(0.9f * light0), clear, clear, color.Fade(0.9f * light1));
        }
    }

    /// <summary>Both ends of an edge and how bright it still is. Without a blade the ribbon has the width of its part.</summary>
    private (Vector3 Low, Vector3 Tip, float Light) Edge(in RibbonEdge edge, EffectPart part)
    {
        // With age the low end climbs towards the tip, from 30 percent of the blade to 96, which
        // thins the crescent. The light falls slowly at first: at progress 0.5 it is still 0.75,
        // against 0.5 without a blade.
        if (edge.Low != edge.Tip)
            return (Vector3.Lerp(edge.Low, edge.Tip, 0.30f + edge.Progress * 0.66f), edge.Tip, 1 - edge.Progress * edge.Progress);
        Vector3 side = _brush.Up * float.Lerp(part.Width.X, part.Width.Y, edge.Progress);
        return (edge.Low - side, edge.Tip + side, 1 - edge.Progress);
    }

    /// <summary>A piece of floor that will be struck when the inner shape has filled it. In the last tenth of the time all of it burns.</summary>
    private void Warning(EffectPart part, in Matrix4x4 place, float scale, float age, float share)
    {
        // While age runs to 160 the mark fades in and grows from 80 percent to its full size; at
        // 80 it stands at 90 percent.
        float appear = Math.Clamp(age / 160, 0, 1), size = part.Size.X * scale * (0.8f + 0.2f * appear);
        // The pulse swings between 0.5 and 1 and quickens as the share grows. The final burn
        // starts at 0.88 and is complete at 0.92.
        float pulse = 0.75f + 0.25f * MathF.Sin(age * 0.001f * (8 + share * 16)), last = Math.Clamp((share - 0.88f) * 25, 0, 1);
        Color gold = Colors.From(Palette.Gold), cream = Colors.From(Palette.Cream);
        Color fill = Colors.From(part.Color), edge = Colors.Mix(Colors.From(part.EndColor), gold, share * 0.5f).Fade(appear);
        // Three layers follow, each over the one before: the pale whole area, the filling up to
        // the share, and the rim.
        Mark(part, place, size, fill.Fade(0.22f * appear), fill.Fade(0.52f * appear), 0, 1);
        Mark(part, place, size, edge.Fade(0.24f + 0.35f * last), Colors.Mix(edge, gold, last).Fade(0.62f * pulse + 0.3f * last), 0, share);
        Mark(part, place, size, edge, cream.Fade(appear), 0.955f, 1);
        if (part.Shape == EffectShape.Fan)
            FanSides(part, place, size, edge);
        if (part.Shape is not (EffectShape.Disc or EffectShape.Soft))
            return;
        // Twelve dashes of 15 degrees with gaps as wide turn with age, once round in 9000.
        for (int i = 0; i < 12; i++)
            _brush.FloorRing(Raised(place), size * 0.84f, size * 0.90f, edge, edge, i * 30 + age * 0.04f, i * 30 + age * 0.04f + 15);
    }

    private void FanSides(EffectPart part, in Matrix4x4 place, float size, Color color)
    {
        Vector3 at = Raised(place), ahead = Flat(place, Vector3.UnitZ), right = new(-ahead.Z, 0, ahead.X);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // Angle is the whole opening in degrees, so each side lies half of it off the middle:
            // 90 gives 45 either way.
            float angle = side * part.Angle * MathF.PI / 360;
            Vector3 along = ahead * MathF.Cos(angle) + right * MathF.Sin(angle), across = new Vector3(-along.Z, 0, along.X) * (size * 0.022f);
            _brush.Quad(at - across, at + across, at + along * size + across, at + along * size - across, color, color, color, color);
        }
    }

    /// <summary>A flat shape between two shares of its size, from the middle outwards.</summary>
    private void Mark(EffectPart part, in Matrix4x4 place, float size, Color inner, Color outer, float from, float to)
    {
        Vector3 at = Raised(place), ahead = Flat(place, Vector3.UnitZ), right = new(-ahead.Z, 0, ahead.X);
        switch (part.Shape)
        {
            case EffectShape.Box:
                // A box is centred on its place, so its depth is halved too; a lane starts there
                // and runs its whole size ahead.
                Band(at, right * part.Width.X * 0.5f, ahead * size * 0.5f, inner, outer, from, to);
                break;
            case EffectShape.Lane or EffectShape.Arrow:
                Lane(at, right * part.Width.X * 0.5f, ahead * size, inner, outer, from, to, part.Shape == EffectShape.Arrow);
                break;
            default:
                // Shapes without a case of their own become a full circle, 180 degrees to either
                // side.
                float half = part.Shape == EffectShape.Fan ? part.Angle / 2 : 180;
                _brush.Ring(at, size * from, size * to, inner, outer, ahead, right, -half, half, 7);
                break;
        }
    }

    /// <summary>A rectangle around a middle, or its frame.</summary>
    private void Band(Vector3 at, Vector3 x, Vector3 z, Color inner, Color outer, float from, float to)
    {
        // The first corner comes again at the end, so that the fourth side can close the frame.
        ReadOnlySpan<(int X, int Z)> corners = [(-1, -1), (1, -1), (1, 1), (-1, 1), (-1, -1)];
        for (int i = 0; i < 4; i++)
        {
            Vector3 a = x * corners[i].X + z * corners[i].Z, b = x * corners[i + 1].X + z * corners[i + 1].Z;
            // With from at 0 the inner corners meet in the middle and the four pieces fill the
            // whole rectangle.
            _brush.Quad(at + a * from, at + a * to, at + b * to, at + b * from, inner, outer, outer, inner);
        }
    }

    /// <summary>A strip that starts at a place; its filling runs along it.</summary>
    private void Lane(Vector3 at, Vector3 side, Vector3 ahead, Color inner, Color outer, float from, float to, bool pointed)
    {
        // Any from above 0 asks for the frame. Its thickness is fixed at 0.97 to 1, and neither to
        // nor pointed plays a part.
        if (from > 0)
        {
            Vector3 middle = at + ahead * 0.5f;
            Band(middle, side, ahead * 0.5f, inner, outer, 0.97f, 1);
            return;
        }
        Vector3 end = at + ahead * to;
        _brush.Quad(at - side, at + side, end + side, end - side, inner, inner, outer, outer);
        // The head goes ahead of the filling and reaches 0.2 of the full length beyond it, so a
        // full arrow ends at 1.2 times its size.
        if (pointed)
            _brush.Triangle(end - side * 1.6f, end + side * 1.6f, end + ahead * 0.2f, outer, outer, outer);
    }

    private void Cracks(EffectPart part, Vector3 at, float size, float width, Color color, int seed)
    {
        const int pieces = 4;
        // The same seed gives the same cracks in each frame; without it they would jump about. The
        // order of the calls to Between matters for the same reason.
        var random = new Random(seed);
        int count = (int)Math.Clamp(part.Count, 1, 40);
        at.Y += 0.02f;
        for (int i = 0; i < count; i++)
        {
            float angle = i * MathF.Tau / count + Between(-0.2f, 0.2f), length = size * Between(0.55f, 1.05f);
            Vector3 before = at;
            for (int k = 1; k <= pieces; k++)
            {
                float turned = angle + Between(-0.16f, 0.16f);
                // Points are measured from the middle and not from the one before, so the bends do
                // not add up and the crack keeps its course.
                Vector3 next = at + new Vector3(MathF.Cos(turned), 0, MathF.Sin(turned)) * (length * k / pieces);
                Vector3 along = Vector3.Normalize(next - before), side = new Vector3(-along.Z, 0, along.X) * width;
                // Each piece starts as wide as the last one ended, from 1 down by quarters to a
                // point at 0.
                float near = 1 - (k - 1f) / pieces, far = 1 - k / (float)pieces;
                _brush.Quad(before - side * near, before + side * near, next + side * far, next - side * far, color, color, color, color);
                before = next;
            }
        }

        float Between(float low, float high) => low + (high - low) * random.NextSingle();
    }

    /// <summary>Just above the floor, or the stones would cut through.</summary>
    private static Vector3 Raised(in Matrix4x4 place) => place.Translation + new Vector3(0, 0.02f, 0);

    private static Vector3 Flat(in Matrix4x4 place, Vector3 way)
    {
        // Dropping Y keeps marks level under tilted effects. A direction that points straight up
        // leaves nothing to normalize, so X is taken.
        Vector3 flat = Vector3.TransformNormal(way, place) with { Y = 0 };
        return flat.LengthSquared() > 1e-8f ? Vector3.Normalize(flat) : Vector3.UnitX;
    }
}
