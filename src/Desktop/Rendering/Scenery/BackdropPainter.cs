/*
 * Paints the motifs of a backdrop layer in pixels at a screen height of 720, with y growing
 * downwards. BackdropRenderer sets the matching scale and offset, then calls PaintLayer, which
 * checks each motif and passes it with its converted colours to the painter for its kind. Shapes
 * scattered across the layer mostly go through PaintWithWraparound, while continuous ones use
 * waves that fit the layer width, so both edges meet. Variation comes from seeded generators or
 * integer arithmetic on the index, so the same motif yields the same picture each time it is
 * painted.
 */
using System.Numerics;

namespace Frameward.Desktop.Rendering.Scenery;

/// <summary>Paints the layers of a backdrop. Each layer is seamless and repeats horizontally.</summary>
internal static class BackdropPainter
{
    /// <summary>The width after which a layer repeats, in pixels at a screen height of 720.</summary>
    public const float LayerWidth = 2400;

    public static void PaintLayer(BackdropLayer layer, string backdrop)
    {
        // Motifs are painted in list order, so later ones cover earlier ones. A motif that fails a
        // check is logged and skipped, and the rest are still painted. The colour count check lets
        // the painters index their colours without checks of their own.
        foreach (SceneryElement stroke in layer.Motifs)
        {
            if (SceneryKind.FindBackdropKind(stroke.Kind) is not { } kind)
                Log.Warn($"{backdrop}: unknown motif \"{stroke.Kind}\".");
            else if (stroke.Colors.Count < kind.ColorCount)
                Log.Warn($"{backdrop}: the motif \"{stroke.Kind}\" requires {kind.ColorCount} colours.");
            else
                GetElementPainter(kind.Name)(layer, stroke, [.. stroke.Colors.Select(ColorHelper.FromEngineColor)]);
        }
    }

    /// <summary>
    /// A kind that FindBackdropKind knows but this switch lacks throws and ends the painting of the
    /// layer, unlike an unknown motif, which is only logged. A new kind therefore needs an entry
    /// here too.
    /// </summary>
    private static Action<BackdropLayer, SceneryElement, Color[]> GetElementPainter(string kind) => kind switch
    {
        "fill" => PaintFill,
        "stars" => PaintStars,
        "sun" => PaintSun,
        "clouds" => PaintClouds,
        "ridge" => PaintRidge,
        "towers" => PaintTowers,
        "trees" => PaintTrees,
        "grass" => PaintGrass,
        _ => throw new ArgumentException($"The motif {kind} has no painter.", nameof(kind)),
    };

    private static void PaintFill(BackdropLayer layer, SceneryElement stroke, Color[] colors)
    {
        float from = stroke.GetParameter("from", layer.Top);
        ShapeRenderer2D.DrawBox(0, from, LayerWidth, stroke.GetParameter("to", layer.Bottom) - from, colors[0], colors[1]);
    }

    private static void PaintStars(BackdropLayer layer, SceneryElement stroke, Color[] colors)
    {
        // The seed fixes the sequence of random numbers, and each star takes three: x, y and
        // radius. Changing their order or number moves the stars of existing backdrops.
        var random = new Random((int)stroke.GetParameter("seed"));
        float lowest = stroke.GetParameter("to", 150);
        for (int i = 0; i < GetCountParameter(stroke); i++)
        {
            Vector2 position = new(random.NextSingle() * LayerWidth, random.NextSingle() * lowest);
            // Stars fade towards the horizon: the alpha factor is 0.9 at y = 0 and about 0.015 at
            // the lowest position.
            ShapeRenderer2D.DrawDisc(position, 0.7f + random.NextSingle(), colors[0].MultiplyAlpha(0.9f - position.Y / (lowest * 1.13f)),
                colors[0].MultiplyAlpha(0));
        }
    }

    private static void PaintSun(BackdropLayer layer, SceneryElement stroke, Color[] colors) =>
        PaintWithWraparound(new(stroke.GetParameter("x"), stroke.GetParameter("y")),
            MathF.Max(stroke.GetParameter("glow", 330), stroke.GetParameter("radius", 84)),
            position =>
    {
        ShapeRenderer2D.DrawGlow(position, stroke.GetParameter("glow", 330), colors[2]);
        ShapeRenderer2D.DrawDisc(position, stroke.GetParameter("radius", 84), colors[0], colors[1]);
    });

    /// <summary>Paints long, flat clouds. The colour of each cloud depends on its height in the sky.</summary>
    private static void PaintClouds(BackdropLayer layer, SceneryElement stroke, Color[] colors)
    {
        int count = GetCountParameter(stroke);
        for (int i = 0; i < count; i++)
        {
            // The remainders scatter the values without a random generator. For i = 3, 183 % 150 =
            // 33 gives low = 0.22. The length factor runs from 1 to about 1.88.
            float low = i * 61 % 150 / 150f, length = stroke.GetParameter("length", 90) * (1 + i * 37 % 80 / 90f);
            Vector2 center = new((i + i * 29 % 50 / 80f) * LayerWidth / count, float.Lerp(stroke.GetParameter("from"), stroke.GetParameter("to", 250), low));
            Color top = ColorHelper.Lerp(colors[0], colors[2], low), edge = ColorHelper.Lerp(colors[1], colors[3], low);
            int seed = i;
            // The lowest lens is shifted by at most 39/90 of the length and has the length as its
            // radius, so a cloud reaches about 1.43 lengths sideways, within the 1.5 given here.
            PaintWithWraparound(center, length * 1.5f, position => PaintCloud(position, length, seed, top, edge));
        }
    }

    private static void PaintCloud(Vector2 position, float length, int seed, Color top, Color edge)
    {
        Span<Vector2> lens = stackalloc Vector2[26];
        for (int i = 0; i < 3; i++)
        {
            // Three flat ellipses are stacked upwards in steps of 8 pixels. Each is shorter and
            // thinner than the one before, with half-heights of 6.5, 5.5 and 4.5.
            float radius = length * (1 - 0.24f * i), thick = 6.5f - i;
            Vector2 center = position + new Vector2(((i + seed) * 47 % 60 - 20) * length / 90, -i * 8);
            for (int k = 0; k < lens.Length; k++)
            {
                float a = k * MathF.Tau / lens.Length;
                lens[k] = center + new Vector2(MathF.Cos(a) * radius, MathF.Sin(a) * thick);
            }
            ShapeRenderer2D.DrawPolygon(lens, top, edge);
        }
    }

    private static void PaintRidge(BackdropLayer layer, SceneryElement stroke, Color[] colors)
    {
        float crest = stroke.GetParameter("y"), rise = stroke.GetParameter("rise", 40), seed = stroke.GetParameter("seed"),
            wave = stroke.GetParameter("wave", 0.006f);
        // Use only whole periods, so that the layer repeats seamlessly.
        float GetWrappingFrequency(float factor) => MathF.Max(1, MathF.Round(wave * factor * LayerWidth / MathF.PI)) * MathF.PI / LayerWidth;
        // The absolute value of a sine repeats after pi, so slow and quick need only whole
        // multiples of pi across the layer. The plain sine for fine repeats after two pi, hence
        // the doubling. With the default wave, slow gets round(4.58) = 5 arches.
        float slow = GetWrappingFrequency(1), quick = GetWrappingFrequency(2.7f), fine = 2 * GetWrappingFrequency(4.5f);
        float GetHeight(float x)
        {
            // A larger peak gives a smaller y and so a higher ridge. Since peak lies between 0 and
            // 1.45, the default rise of 40 spans from 36 below the crest value to 22 above it,
            // plus 5 either way for the fine wave.
            float peak = MathF.Abs(MathF.Sin(x * slow + seed)) + 0.45f * MathF.Abs(MathF.Sin(x * quick + seed * 2));
            return crest + rise * (0.9f - peak) + 5 * MathF.Sin(x * fine);
        }
        // The step of 8 divides the layer width into exactly 300 columns, so the last one ends at
        // the edge. Neighbours share their corner heights and leave no gaps.
        for (float x = 0; x < LayerWidth; x += 8)
        {
            Vector2 a = new(x, GetHeight(x)), b = new(x + 8, GetHeight(x + 8));
            ShapeRenderer2D.DrawQuad(a, new(a.X, layer.Bottom), new(b.X, layer.Bottom), b, colors[0], colors[1], colors[1], colors[0]);
        }
    }

    /// <summary>Paints temple towers with curved roofs and a few lit windows.</summary>
    private static void PaintTowers(BackdropLayer layer, SceneryElement stroke, Color[] colors)
    {
        int count = GetCountParameter(stroke);
        for (int i = 0; i < count; i++)
        {
            int tower = i;
            Vector2 foot = new((i + 0.25f + i * i * 37 % 90 / 250f) * LayerWidth / count, stroke.GetParameter("y"));
            // Roofs are the widest part, at most 1.42 * 1.35 = 1.92 times the base size from the
            // centre, so 2.2 covers them.
            PaintWithWraparound(foot, stroke.GetParameter("size", 26) * 2.2f, position => PaintTower(position, tower, stroke.GetParameter("size", 26), colors));
        }
    }

    private static void PaintTower(Vector2 foot, int number, float baseSize, Color[] colors)
    {
        // The number alone determines the shape, so wrapped copies match. Tower 0 has 2 + 9 % 4 =
        // 3 floors and, with a base size of 26, a size of 28.
        int floors = 2 + (number * 7 + 9) % 4;
        float size = baseSize * (1 + (number * 13 + 26) % 12 / 26f), y = foot.Y;
        for (int k = 0; k < floors; k++)
        {
            float half = size * (1 - k * 0.15f), room = 20 - k * 1.5f;
            Color wall = ColorHelper.Lerp(colors[1], colors[0], (k + 1f) / floors);
            // The wall extends below its storey by 40, 20, 13, 10 or 8 pixels (an integer
            // division), which closes the gap to the roof beneath. Each storey starts with the
            // blend that the one below ended with, so the gradient runs on up the tower.
            ShapeRenderer2D.DrawBox(foot.X - half * 0.72f, y - room, half * 1.44f, room + 40 / (k + 1), wall,
                ColorHelper.Lerp(colors[1], colors[0], k / (float)floors));
            if ((number + k) % 2 == 0)
                ShapeRenderer2D.DrawBox(foot.X - 5, y - room + 6, 9, 9, colors[2], colors[2]);
            y -= room;
            PaintRoof(foot.X, y, half * 1.35f, 11, ColorHelper.Lerp(wall, ColorHelper.FromEngineColor(Palette.Plum), 0.45f));
            // Here y is the base of the next storey. For tower 0 it climbs 27, 25.5 and 24 pixels,
            // so the spire starts 76.5 above the foot.
            y -= 7;
        }
        ShapeRenderer2D.DrawTriangle(new(foot.X - 3, y), new(foot.X + 3, y), new(foot.X, y - 26), colors[0], colors[0], colors[0]);
    }

    private static void PaintRoof(float x, float y, float half, float rise, Color color)
    {
        // The cubic term keeps the eave almost flat in the middle and lifts its tips: y + 1 at t =
        // 0, y - 4 at t = 1 or -1.
        Vector2 GetEavePoint(float t) => new(x + half * t, y - 5 * t * t * MathF.Abs(t) + 1);
        for (int i = -4; i < 4; i++)
        {
            float a = i / 4f, b = (i + 1) / 4f;
            Vector2 upA = new(x + half * a * 0.5f, y - rise * (1 - 0.4f * a * a)), upB = new(x + half * b * 0.5f, y - rise * (1 - 0.4f * b * b));
            ShapeRenderer2D.DrawQuad(GetEavePoint(a), GetEavePoint(b), upB, upA, color, color, color, color);
        }
    }

    /// <summary>Paints a strip of forest with rounded treetops that are lit from one side.</summary>
    private static void PaintTrees(BackdropLayer layer, SceneryElement stroke, Color[] colors)
    {
        int count = GetCountParameter(stroke);
        float foot = stroke.GetParameter("y");
        for (int i = 0; i < count; i++)
        {
            float size = stroke.GetParameter("size", 22) * (1 + i * 29 % 23 / 22f);
            PaintWithWraparound(new(i * LayerWidth / count, foot - i * 17 % 22), size * 1.2f, position =>
            {
                ShapeRenderer2D.DrawDisc(position, size, colors[0], colors[0]);
                // The highlight stays inside the crown: its offset of 0.33 sizes plus its radius
                // of 0.66 is just under 1.
                ShapeRenderer2D.DrawDisc(position + new Vector2(size * 0.22f, -size * 0.25f), size * 0.66f, colors[2], colors[3]);
            });
        }
        // Painted last, so that it hides the parts of the crowns below the foot line.
        ShapeRenderer2D.DrawBox(0, foot, LayerWidth, layer.Bottom - foot, colors[0], colors[1]);
    }

    /// <summary>Paints dark grass with a few light seed heads.</summary>
    private static void PaintGrass(BackdropLayer layer, SceneryElement stroke, Color[] colors)
    {
        var random = new Random((int)stroke.GetParameter("seed"));
        float foot = stroke.GetParameter("y", layer.Bottom), tall = stroke.GetParameter("size", 62);
        // Rounding gives 3 and 8 whole waves across the layer, so the tufts match at both edges.
        float slow = MathF.Tau * MathF.Round(LayerWidth / 757) / LayerWidth, quick = MathF.Tau * MathF.Round(LayerWidth / 299) / LayerWidth;
        for (float x = 0; x < LayerWidth; x += 7)
        {
            float tuft = MathF.Max(0, MathF.Sin(x * slow) + 0.55f * MathF.Sin(x * quick + 2));
            float height = 10 + tall * tuft * (0.55f + random.NextSingle() * 0.45f), lean = (random.NextSingle() - 0.4f) * height * 0.7f;
            // All three random numbers are drawn before bare spots are skipped. Moving the skip up
            // would change every blade after the first gap.
            bool ripe = random.Next(9) == 0;
            if (tuft < 0.05f)
                continue;
            PaintWithWraparound(new(x, foot), height + 6, position =>
            {
                ShapeRenderer2D.DrawTriangle(position + new Vector2(-6, 4), position + new Vector2(6, 4), position + new Vector2(lean, 2 - height), colors[0],
                    colors[0], colors[1]);
                if (ripe)
                    ShapeRenderer2D.DrawDisc(position + new Vector2(lean, -height), 4.5f, colors[2], ColorHelper.Lerp(colors[2], colors[0], 0.4f));
            });
        }
    }

    /// <summary>
    /// The lower limit keeps the divisions by the count valid: 0 becomes 1. Fractions are cut off,
    /// so 2.7 becomes 2.
    /// </summary>
    private static int GetCountParameter(SceneryElement stroke) => (int)Math.Clamp(stroke.GetParameter("count", 1), 1, 500);

    /// <summary>Paints a shape. If it extends beyond the edge of the layer, also paints it at the opposite edge.</summary>
    private static void PaintWithWraparound(Vector2 position, float radius, Action<Vector2> paint)
    {
        // The callback can run up to three times, so it must paint the same shape each time;
        // random values are drawn before the call. At x = 2380 with a radius of 50, the copy is
        // painted at x = -20.
        paint(position);
        if (position.X + radius > LayerWidth)
            paint(position - new Vector2(LayerWidth, 0));
        if (position.X - radius < 0)
            paint(position + new Vector2(LayerWidth, 0));
    }
}
