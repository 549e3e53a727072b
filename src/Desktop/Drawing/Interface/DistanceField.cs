namespace Frameward.Desktop.Drawing.Interface;

/// <summary>
/// Turns a letter's picture into distances from its edge. One small picture then serves every size, and an outline is
/// just a nearer limit.
/// </summary>
internal static class DistanceField
{
    private const float Far = 1e20f;

    /// <summary>
    /// Takes coverage (0 to 255) and answers a picture with a margin of spread pixels on each side: 128 on the edge, more
    /// inside, 0 at spread pixels outside.
    /// </summary>
    public static byte[] Of(ReadOnlySpan<byte> coverage, int width, int height, int spread)
    {
        int across = width + 2 * spread, down = height + 2 * spread;
        var outside = new float[across * down];
        var inside = new float[across * down];
        Array.Fill(outside, Far);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                float part = coverage[y * width + x] / 255f;
                int at = (y + spread) * across + x + spread;
                outside[at] = part >= 1 ? 0 : part <= 0 ? Far : Square(MathF.Max(0, 0.5f - part));
                inside[at] = part >= 1 ? Far : part <= 0 ? 0 : Square(MathF.Max(0, part - 0.5f));
            }
        Spread(outside, across, down);
        Spread(inside, across, down);

        var field = new byte[across * down];
        for (int i = 0; i < field.Length; i++)
        {
            float away = MathF.Sqrt(outside[i]) - MathF.Sqrt(inside[i]);
            field[i] = (byte)Math.Clamp(128 - 128 * away / spread, 0, 255);
        }
        return field;

        static float Square(float v) => v * v;
    }

    /// <summary>Squared distance to the nearest point of the picture: first down each column, then along each row.</summary>
    private static void Spread(float[] grid, int across, int down)
    {
        int most = Math.Max(across, down);
        var line = new float[most];
        var feet = new int[most];
        var borders = new float[most + 1];
        for (int x = 0; x < across; x++)
            Spread(grid, x, across, down, line, feet, borders);
        for (int y = 0; y < down; y++)
            Spread(grid, y * across, 1, across, line, feet, borders);
    }

    /// <summary>The lower envelope of a parabola standing on every point of a line.</summary>
    private static void Spread(float[] grid, int start, int step, int count, float[] line, int[] feet, float[] borders)
    {
        for (int i = 0; i < count; i++)
            line[i] = grid[start + i * step];
        int last = 0;
        feet[0] = 0;
        borders[0] = -Far;
        borders[1] = Far;
        for (int i = 1; i < count; i++)
        {
            float border;
            do
            {
                int foot = feet[last];
                border = (line[i] - line[foot] + (float)i * i - (float)foot * foot) / (2 * (i - foot));
            }
            while (border <= borders[last] && --last >= 0);
            feet[++last] = i;
            borders[last] = border;
            borders[last + 1] = Far;
        }
        for (int i = 0, k = 0; i < count; i++)
        {
            while (borders[k + 1] < i)
                k++;
            int away = i - feet[k];
            grid[start + i * step] = line[feet[k]] + away * away;
        }
    }
}
