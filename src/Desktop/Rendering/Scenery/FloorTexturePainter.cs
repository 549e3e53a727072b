/*
 * Builds a stone floor image on the CPU and uploads it as a mipmapped texture. CreateTexture reads
 * the row count, leaf count and colours from the scenery element, then passes one raw pixel
 * pointer to PaintStones and PaintLeaves. PaintStones writes every pixel, so it must run before
 * the leaves are stamped on top. Both use random generators with fixed seeds, so the same
 * parameters give the same floor.
 */
using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.Scenery;

/// <summary>Paints the texture of a stone floor with irregular flagstones and fallen leaves.</summary>
internal static class FloorTexturePainter
{
    /// <summary>The size of the floor area that one texture tile covers, in metres.</summary>
    public const float TileWidth = 9.6f, TileDepth = 4.8f;

    /// <summary>
    /// At 1024 pixels for 9.6 m and 256 for 4.8 m, a pixel covers twice as much depth as width.
    /// </summary>
    private const int Width = 1024, Height = 256;

    /// <summary>Creates a floor texture. <paramref name="paint"/> contains the colours of the stones, gaps and leaves, in that order.</summary>
    public static unsafe Texture2D CreateTexture(SceneryElement paint)
    {
        EngineColor GetColor(int index, EngineColor missing) => index < paint.Colors.Count ? paint.Colors[index] : missing;
        // At least one row is needed, because PaintStones divides the tile depth by the row count.
        int rows = (int)Math.Clamp(paint.GetParameter("rows", 6), 1, 24), leaves = (int)Math.Clamp(paint.GetParameter("leaves"), 0, 1000);
        Image image = Raylib.GenImageColor(Width, Height, Color.White);
        Color* pixels = (Color*)image.Data;
        PaintStones(rows, GetColor(0, Palette.Stone), GetColor(1, Palette.Night), pixels);
        PaintLeaves(leaves, ColorHelper.FromEngineColor(GetColor(2, Palette.Rose)), pixels);
        Texture2D texture = Raylib.LoadTextureFromImage(image);
        Raylib.UnloadImage(image);
        // The mipmaps must exist before the trilinear filter is set, because raylib falls back to
        // a simpler filter for a texture without them.
        Raylib.GenTextureMipmaps(ref texture);
        Raylib.SetTextureFilter(texture, TextureFilter.Trilinear);
        return texture;
    }

    private static unsafe void PaintStones(int rows, EngineColor stoneTint, EngineColor gapTint, Color* pixels)
    {
        // All random numbers are drawn before the parallel loop, so thread timing cannot change
        // the result.
        var random = new Random(3);
        float rowDepth = TileDepth / rows;
        var seams = new float[rows][];
        for (int row = 0; row < seams.Length; row++)
        {
            var edges = new List<float>();
            // The first seam lies within 0.8 m and the others follow 1 to 1.8 m apart, in
            // ascending order. Stopping 0.6 m before the tile's end keeps the stone that wraps
            // around to the first seam from becoming a sliver.
            for (float x = random.NextSingle() * 0.8f; x < TileWidth - 0.6f; x += 1 + random.NextSingle() * 0.8f)
                edges.Add(x);
            seams[row] = [.. edges];
        }
        // Each row has 16 slots, more than it can have stones, since seams are at least 1 m apart
        // on a 9.6 m tile.
        var tones = new Vector3[rows * 16];
        for (int i = 0; i < tones.Length; i++)
        {
            float value = 0.86f + random.NextSingle() * 0.22f, warmth = (random.NextSingle() - 0.5f) * 0.08f;
            tones[i] = (stoneTint.ToVector3() + new Vector3(warmth, 0, 0)) * value;
        }

        Vector3 gapTone = gapTint.ToVector3();
        // Each iteration writes only its own pixel row and just reads the shared arrays, so no
        // locking is needed.
        Parallel.For(0, Height, y =>
        {
            float z = y / (float)Height * TileDepth;
            // With 6 rows, y = 100 gives z = 1.875 and row 2, with 0.275 m to the far border and
            // 0.525 m to the near one.
            int row = (int)(z / rowDepth);
            for (int x = 0; x < Width; x++)
            {
                float tileX = x / (float)Width * TileWidth;
                var (stone, gap) = FindStone(seams[row], tileX);
                float far = z - row * rowDepth, near = rowDepth - far;
                float wear = GetNoise(tileX * 1.7f, z * 2.4f), grain = GetNoise(tileX * 9 + 40, z * 11);
                // The grain shifts the edge distance by up to 0.0175 m either way, which makes the
                // gaps ragged.
                float edge = MathF.Min(gap, MathF.Min(far, near)) + (grain - 0.5f) * 0.035f;

                Vector3 color = tones[row * 16 + stone];
                color *= wear > 0.62f ? 0.91f : wear < 0.34f ? 1.07f : 1;
                color *= grain > 0.70f ? 0.96f : 1;
                // Brightens a strip along the far side of each stone, like a lit edge.
                if (far < 0.075f && edge > 0.03f)
                    color *= 1.16f;
                if (edge < 0.03f)
                    color = gapTone + new Vector3(0, 0.10f, 0.04f) * (wear - 0.5f);
                // The factors can push a bright stone above 1, so the colour is clamped before the
                // conversion to bytes.
                color = Vector3.Clamp(color, Vector3.Zero, Vector3.One) * 255;
                pixels[y * Width + x] = new Color((byte)color.X, (byte)color.Y, (byte)color.Z, (byte)255);
            }
        });
    }

    /// <summary>Returns the index of the stone at the given position in a row, and the distance to its nearest edge.</summary>
    private static (int Stone, float Gap) FindStone(float[] seams, float tileX)
    {
        // Expects ascending seams and at least one of them. Positions past the last seam belong to
        // stone 0, which continues across the tile's edge, and distances wrap likewise. With seams
        // at 0.5, 4 and 8.5, position 9.5 gives stone 3 % 3 = 0 and a gap of 0.6, measured across
        // the edge to the first seam.
        int stone = 0;
        float gap = float.MaxValue;
        for (int i = 0; i < seams.Length; i++)
        {
            if (tileX >= seams[i])
                stone = i + 1;
            float apart = MathF.Abs(tileX - seams[i]);
            gap = MathF.Min(gap, MathF.Min(apart, TileWidth - apart));
        }
        return (stone % seams.Length, gap);
    }

    private static unsafe void PaintLeaves(int count, Color dark, Color* pixels)
    {
        var random = new Random(5);
        Color light = ColorHelper.Lerp(dark, Color.White, 0.35f);
        for (int i = 0; i < count; i++)
        {
            // The margins keep the whole leaf, which reaches 5 pixels sideways and 1 up or down,
            // inside the image.
            int x = random.Next(8, Width - 8), y = random.Next(3, Height - 3);
            Color leaf = ColorHelper.Lerp(light, dark, random.NextSingle());
            // The middle line is 9 pixels wide and the outer two are 5. Adding the line offset to
            // x slants the leaf.
            for (int across = -4; across <= 4; across++)
                for (int down = -1; down <= 1; down++)
                    if (MathF.Abs(across) < 4.5f - 2 * MathF.Abs(down))
                        pixels[(y + down) * Width + x + across + down] = leaf;
        }
    }

    /// <summary>Returns smooth noise between 0 and 1.</summary>
    private static float GetNoise(float x, float y)
    {
        int ix = (int)MathF.Floor(x), iy = (int)MathF.Floor(y);
        float fx = x - ix, fy = y - iy;
        // Smoothstep weights flatten the slope at the lattice lines, which hides the grid.
        fx = fx * fx * (3 - 2 * fx);
        fy = fy * fy * (3 - 2 * fy);
        float top = float.Lerp(GetLatticeValue(ix, iy), GetLatticeValue(ix + 1, iy), fx),
            bottom = float.Lerp(GetLatticeValue(ix, iy + 1), GetLatticeValue(ix + 1, iy + 1), fx);
        return float.Lerp(top, bottom, fy);

        static float GetLatticeValue(int x, int y)
        {
            // Hashes the lattice point with wrapping integer arithmetic. No state is involved, so
            // neighbouring cells and parallel threads get the same value for a shared corner.
            uint h = (uint)(x * 374761393 + y * 668265263);
            h = (h ^ (h >> 13)) * 1274126177;
            return ((h ^ (h >> 16)) & 0xFFFF) / 65535f;
        }
    }
}
