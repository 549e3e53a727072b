namespace Frameward.Desktop.Rendering.UserInterface;

/// <summary>Converts glyph images to signed distance fields, which stay sharp at any size and support outlines.</summary>
internal static class DistanceField
{
    private const float Infinity = 1e20f;

    /// <summary>
    /// Converts the image of a glyph to a distance field with a margin of <paramref name="spread"/> pixels. The value is 128 at the edge of the glyph and
    /// higher inside.
    /// </summary>
    public static byte[] Generate(ReadOnlySpan<byte> coverage, int width, int height, int spread)
    {
        int paddedWidth = width + 2 * spread, paddedHeight = height + 2 * spread;
        var outside = new float[paddedWidth * paddedHeight];
        var inside = new float[paddedWidth * paddedHeight];
        Array.Fill(outside, Infinity);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                float fraction = coverage[y * width + x] / 255f;
                int index = (y + spread) * paddedWidth + x + spread;
                outside[index] = fraction >= 1 ? 0 : fraction <= 0 ? Infinity : Square(MathF.Max(0, 0.5f - fraction));
                inside[index] = fraction >= 1 ? Infinity : fraction <= 0 ? 0 : Square(MathF.Max(0, fraction - 0.5f));
            }
        ComputeSquaredDistances(outside, paddedWidth, paddedHeight);
        ComputeSquaredDistances(inside, paddedWidth, paddedHeight);

        var field = new byte[paddedWidth * paddedHeight];
        for (int i = 0; i < field.Length; i++)
        {
            float distance = MathF.Sqrt(outside[i]) - MathF.Sqrt(inside[i]);
            field[i] = (byte)Math.Clamp(128 - 128 * distance / spread, 0, 255);
        }
        return field;

        static float Square(float v) => v * v;
    }

    /// <summary>Replaces the value of each pixel with the squared distance to the nearest pixel with the value 0.</summary>
    private static void ComputeSquaredDistances(float[] grid, int paddedWidth, int paddedHeight)
    {
        int maxLength = Math.Max(paddedWidth, paddedHeight);
        var line = new float[maxLength];
        var parabolaCenters = new int[maxLength];
        var boundaries = new float[maxLength + 1];
        for (int x = 0; x < paddedWidth; x++)
            ComputeSquaredDistances(grid, x, paddedWidth, paddedHeight, line, parabolaCenters, boundaries);
        for (int y = 0; y < paddedHeight; y++)
            ComputeSquaredDistances(grid, y * paddedWidth, 1, paddedWidth, line, parabolaCenters, boundaries);
    }

    /// <summary>Computes the squared distances for one row or column, using the lower envelope of parabolas.</summary>
    private static void ComputeSquaredDistances(float[] grid, int start, int step, int count, float[] line, int[] parabolaCenters, float[] boundaries)
    {
        for (int i = 0; i < count; i++)
            line[i] = grid[start + i * step];
        int last = 0;
        parabolaCenters[0] = 0;
        boundaries[0] = -Infinity;
        boundaries[1] = Infinity;
        for (int i = 1; i < count; i++)
        {
            float boundary;
            do
            {
                int parabolaCenter = parabolaCenters[last];
                boundary = (line[i] - line[parabolaCenter] + (float)i * i - (float)parabolaCenter * parabolaCenter) / (2 * (i - parabolaCenter));
            }
            while (boundary <= boundaries[last] && --last >= 0);
            parabolaCenters[++last] = i;
            boundaries[last] = boundary;
            boundaries[last + 1] = Infinity;
        }
        for (int i = 0, k = 0; i < count; i++)
        {
            while (boundaries[k + 1] < i)
                k++;
            int distance = i - parabolaCenters[k];
            grid[start + i * step] = line[parabolaCenters[k]] + distance * distance;
        }
    }
}
