using System.Numerics;

namespace Frameward.Desktop.Drawing.Scenery;

/// <summary>
/// Paints the motifs of a backdrop, cut out flat like paper. Everything repeats after the layer's width, so that a
/// stage can be as long as it likes.
/// </summary>
internal static class BackdropPainter
{
    /// <summary>Units after which every layer begins again.</summary>
    public const float Width = 2400;

    public static void Paint(BackdropLayer layer, string backdrop)
    {
        foreach (Stroke stroke in layer.Strokes)
        {
            var (paint, needed) = Find(stroke.Kind);
            if (paint == null)
                Log.Warn($"{backdrop}: there is no motif \"{stroke.Kind}\".");
            else if (stroke.Colors.Count < needed)
                Log.Warn($"{backdrop}: {stroke.Kind} needs {needed} colours.");
            else
                paint(layer, stroke, [.. stroke.Colors.Select(Colors.From)]);
        }
    }

    private static (Action<BackdropLayer, Stroke, Color[]>? Paint, int Colors) Find(string kind) => kind switch
    {
        "fill" => (Fill, 2),
        "stars" => (Stars, 1),
        "sun" => (Sun, 3),
        "clouds" => (Clouds, 4),
        "ridge" => (Ridge, 2),
        "towers" => (Towers, 3),
        "trees" => (Trees, 4),
        "grass" => (Grass, 3),
        _ => (null, 0),
    };

    private static void Fill(BackdropLayer layer, Stroke stroke, Color[] colors)
    {
        float from = stroke.GetParameter("from", layer.Top);
        FlatBrush.Box(0, from, Width, stroke.GetParameter("to", layer.Bottom) - from, colors[0], colors[1]);
    }

    private static void Stars(BackdropLayer layer, Stroke stroke, Color[] colors)
    {
        var random = new Random((int)stroke.GetParameter("seed"));
        float lowest = stroke.GetParameter("to", 150);
        for (int i = 0; i < Count(stroke); i++)
        {
            Vector2 at = new(random.NextSingle() * Width, random.NextSingle() * lowest);
            FlatBrush.Disc(at, 0.7f + random.NextSingle(), colors[0].Fade(0.9f - at.Y / (lowest * 1.13f)), colors[0].Fade(0));
        }
    }

    private static void Sun(BackdropLayer layer, Stroke stroke, Color[] colors) => Repeat(new(stroke.GetParameter("x"), stroke.GetParameter("y")), MathF.Max(stroke.GetParameter("glow", 330), stroke.GetParameter("radius", 84)), at =>
    {
        FlatBrush.Glow(at, stroke.GetParameter("glow", 330), colors[2]);
        FlatBrush.Disc(at, stroke.GetParameter("radius", 84), colors[0], colors[1]);
    });

    /// <summary>Long flat streaks, lit from below. The second pair of colours is for the lowest ones.</summary>
    private static void Clouds(BackdropLayer layer, Stroke stroke, Color[] colors)
    {
        int count = Count(stroke);
        for (int i = 0; i < count; i++)
        {
            float low = i * 61 % 150 / 150f, length = stroke.GetParameter("length", 90) * (1 + i * 37 % 80 / 90f);
            Vector2 middle = new((i + i * 29 % 50 / 80f) * Width / count, float.Lerp(stroke.GetParameter("from"), stroke.GetParameter("to", 250), low));
            Color top = Colors.Mix(colors[0], colors[2], low), edge = Colors.Mix(colors[1], colors[3], low);
            int seed = i;
            Repeat(middle, length * 1.5f, at => Cloud(at, length, seed, top, edge));
        }
    }

    private static void Cloud(Vector2 at, float length, int seed, Color top, Color edge)
    {
        Span<Vector2> lens = stackalloc Vector2[26];
        for (int i = 0; i < 3; i++)
        {
            float reach = length * (1 - 0.24f * i), thick = 6.5f - i;
            Vector2 middle = at + new Vector2(((i + seed) * 47 % 60 - 20) * length / 90, -i * 8);
            for (int k = 0; k < lens.Length; k++)
            {
                float a = k * MathF.Tau / lens.Length;
                lens[k] = middle + new Vector2(MathF.Cos(a) * reach, MathF.Sin(a) * thick);
            }
            FlatBrush.Fill(lens, top, edge);
        }
    }

    private static void Ridge(BackdropLayer layer, Stroke stroke, Color[] colors)
    {
        float crest = stroke.GetParameter("y"), rise = stroke.GetParameter("rise", 40), seed = stroke.GetParameter("seed"), wave = stroke.GetParameter("wave", 0.006f);
        // Whole waves only, so that the end meets the start.
        float Whole(float factor) => MathF.Max(1, MathF.Round(wave * factor * Width / MathF.PI)) * MathF.PI / Width;
        float slow = Whole(1), quick = Whole(2.7f), fine = 2 * Whole(4.5f);
        float Height(float x)
        {
            float peak = MathF.Abs(MathF.Sin(x * slow + seed)) + 0.45f * MathF.Abs(MathF.Sin(x * quick + seed * 2));
            return crest + rise * (0.9f - peak) + 5 * MathF.Sin(x * fine);
        }
        for (float x = 0; x < Width; x += 8)
        {
            Vector2 a = new(x, Height(x)), b = new(x + 8, Height(x + 8));
            FlatBrush.Quad(a, new(a.X, layer.Bottom), new(b.X, layer.Bottom), b, colors[0], colors[1], colors[1], colors[0]);
        }
    }

    /// <summary>Temple towers with swung roofs and a few lit windows.</summary>
    private static void Towers(BackdropLayer layer, Stroke stroke, Color[] colors)
    {
        int count = Count(stroke);
        for (int i = 0; i < count; i++)
        {
            int tower = i;
            Vector2 foot = new((i + 0.25f + i * i * 37 % 90 / 250f) * Width / count, stroke.GetParameter("y"));
            Repeat(foot, stroke.GetParameter("size", 26) * 2.2f, at => Tower(at, tower, stroke.GetParameter("size", 26), colors));
        }
    }

    private static void Tower(Vector2 foot, int number, float least, Color[] colors)
    {
        int floors = 2 + (number * 7 + 9) % 4;
        float size = least * (1 + (number * 13 + 26) % 12 / 26f), y = foot.Y;
        for (int k = 0; k < floors; k++)
        {
            float half = size * (1 - k * 0.15f), room = 20 - k * 1.5f;
            Color wall = Colors.Mix(colors[1], colors[0], (k + 1f) / floors);
            FlatBrush.Box(foot.X - half * 0.72f, y - room, half * 1.44f, room + 40 / (k + 1), wall, Colors.Mix(colors[1], colors[0], k / (float)floors));
            if ((number + k) % 2 == 0)
                FlatBrush.Box(foot.X - 5, y - room + 6, 9, 9, colors[2], colors[2]);
            y -= room;
            Roof(foot.X, y, half * 1.35f, 11, Colors.Mix(wall, Colors.From(Palette.Plum), 0.45f));
            y -= 7;
        }
        FlatBrush.Triangle(new(foot.X - 3, y), new(foot.X + 3, y), new(foot.X, y - 26), colors[0], colors[0], colors[0]);
    }

    private static void Roof(float x, float y, float half, float rise, Color color)
    {
        Vector2 Eave(float t) => new(x + half * t, y - 5 * t * t * MathF.Abs(t) + 1);
        for (int i = -4; i < 4; i++)
        {
            float a = i / 4f, b = (i + 1) / 4f;
            Vector2 upA = new(x + half * a * 0.5f, y - rise * (1 - 0.4f * a * a)), upB = new(x + half * b * 0.5f, y - rise * (1 - 0.4f * b * b));
            FlatBrush.Quad(Eave(a), Eave(b), upB, upA, color, color, color, color);
        }
    }

    /// <summary>Round tree tops with a lit side, and a strip of wood beneath.</summary>
    private static void Trees(BackdropLayer layer, Stroke stroke, Color[] colors)
    {
        int count = Count(stroke);
        float foot = stroke.GetParameter("y");
        for (int i = 0; i < count; i++)
        {
            float size = stroke.GetParameter("size", 22) * (1 + i * 29 % 23 / 22f);
            Repeat(new(i * Width / count, foot - i * 17 % 22), size * 1.2f, at =>
            {
                FlatBrush.Disc(at, size, colors[0], colors[0]);
                FlatBrush.Disc(at + new Vector2(size * 0.22f, -size * 0.25f), size * 0.66f, colors[2], colors[3]);
            });
        }
        FlatBrush.Box(0, foot, Width, layer.Bottom - foot, colors[0], colors[1]);
    }

    /// <summary>Blades and seed heads, almost black, with a warm tip here and there.</summary>
    private static void Grass(BackdropLayer layer, Stroke stroke, Color[] colors)
    {
        var random = new Random((int)stroke.GetParameter("seed"));
        float foot = stroke.GetParameter("y", layer.Bottom), tall = stroke.GetParameter("size", 62);
        float slow = MathF.Tau * MathF.Round(Width / 757) / Width, quick = MathF.Tau * MathF.Round(Width / 299) / Width;
        for (float x = 0; x < Width; x += 7)
        {
            float tuft = MathF.Max(0, MathF.Sin(x * slow) + 0.55f * MathF.Sin(x * quick + 2));
            float height = 10 + tall * tuft * (0.55f + random.NextSingle() * 0.45f), lean = (random.NextSingle() - 0.4f) * height * 0.7f;
            bool ripe = random.Next(9) == 0;
            if (tuft < 0.05f)
                continue;
            Repeat(new(x, foot), height + 6, at =>
            {
                FlatBrush.Triangle(at + new Vector2(-6, 4), at + new Vector2(6, 4), at + new Vector2(lean, 2 - height), colors[0], colors[0], colors[1]);
                if (ripe)
                    FlatBrush.Disc(at + new Vector2(lean, -height), 4.5f, colors[2], Colors.Mix(colors[2], colors[0], 0.4f));
            });
        }
    }

    private static int Count(Stroke stroke) => (int)Math.Clamp(stroke.GetParameter("count", 1), 1, 500);

    /// <summary>Paints something and, when it reaches across the border, the rest of it on the other side.</summary>
    private static void Repeat(Vector2 at, float reach, Action<Vector2> paint)
    {
        paint(at);
        if (at.X + reach > Width)
            paint(at - new Vector2(Width, 0));
        if (at.X - reach < 0)
            paint(at + new Vector2(Width, 0));
    }
}
