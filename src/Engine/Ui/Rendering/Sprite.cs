using System.Buffers.Binary;
using System.Numerics;

namespace Frameward.Engine;

/// <summary>An image for the UI: a vector drawing, a PNG file or a portrait of a 3D model.</summary>
[ScriptAccessible]
public sealed class Sprite : Asset
{
    private readonly SpriteShape[] _shapes;

    internal Sprite(Vec2 size, SpriteShape[] shapes)
    {
        Size = size;
        _shapes = shapes;
    }

    /// <summary>The original size in canvas units.</summary>
    public Vec2 Size { get; }

    /// <summary>The border width for nine-slice scaling, in canvas units. If it is 0, the whole sprite is stretched.</summary>
    public float BorderWidth { get; internal init; }

    /// <summary>The contents of the PNG file, or null if the sprite is not a PNG.</summary>
    public byte[]? Png { get; private init; }

    public Portrait? Portrait { get; internal init; }

    /// <summary>Rasterizes a vector drawing to 8-bit RGBA pixels, starting with the top row.</summary>
    public byte[] Rasterize(int width, int height)
    {
        var pixels = new byte[width * height * 4];
        Vector2 step = new(Size.X / width, Size.Y / height);
        float pixel = MathF.Max(step.X, step.Y);
        Parallel.For(0, height, y =>
        {
            for (int x = 0; x < width; x++)
            {
                Vector4 color = default;
                foreach (SpriteShape shape in _shapes)
                    color = Blend(color, shape.GetColor(new Vector2(x + 0.5f, y + 0.5f) * step, pixel));
                int at = (y * width + x) * 4;
                pixels[at] = ToByte(color.X);
                pixels[at + 1] = ToByte(color.Y);
                pixels[at + 2] = ToByte(color.Z);
                pixels[at + 3] = ToByte(color.W);
            }
        });
        return pixels;
    }

    internal static Sprite ReadPng(string path, byte[] data)
    {
        var (width, height) = Texture.ReadPngSize(path, data);
        return new Sprite(new(width, height), []) { Png = data };
    }

    /// <summary>
    /// Blends one colour over another. Fully transparent results keep their RGB values, because black would show as dark edges in scaled sprites.
    /// </summary>
    private static Vector4 Blend(Vector4 below, Vector4 above)
    {
        float alpha = above.W + below.W * (1 - above.W);
        if (alpha <= 0)
            return above with { W = 0 };
        Vector4 mixed = (above * above.W + below * (below.W * (1 - above.W))) / alpha;
        return mixed with { W = alpha };
    }

    private static byte ToByte(float share) => (byte)(Math.Clamp(share, 0, 1) * 255 + 0.5f);
}

/// <summary>A portrait of a model's upper body on a transparent background.</summary>
/// <param name="Model">The asset path of the model.</param>
/// <param name="Joint">The name of the joint that determines the position of the portrait.</param>
/// <param name="VerticalOffset">The distance from the joint up to the centre of the portrait, in metres.</param>
/// <param name="Height">The height of the visible area in metres.</param>
/// <param name="FacesLeft">Whether the model faces left.</param>
public sealed record Portrait(string Model, string Joint, float VerticalOffset, float Height, bool FacesLeft);

/// <summary>
/// The contents of a PNG file, with the width and height of the image in pixels. To display an image in the UI, use <see cref="Sprite"/> instead.
/// </summary>
[ScriptAccessible]
public sealed class Texture : Asset
{
    private Texture(int width, int height, byte[] png) => (Width, Height, Png) = (width, height, png);

    public int Width { get; }
    public int Height { get; }
    public byte[] Png { get; }

    internal static Texture Read(string path, byte[] data)
    {
        var (width, height) = ReadPngSize(path, data);
        return new Texture(width, height, data);
    }

    /// <summary>Reads the size of the image from the header of a PNG file.</summary>
    internal static (int Width, int Height) ReadPngSize(string path, ReadOnlySpan<byte> data)
    {
        const int maxSize = 16384;
        if (data.Length < 24 || !data.StartsWith((ReadOnlySpan<byte>)[0x89, (byte)'P', (byte)'N', (byte)'G']))
            throw new InvalidDataException($"{path} is not a PNG file");
        int width = BinaryPrimitives.ReadInt32BigEndian(data[16..]), height = BinaryPrimitives.ReadInt32BigEndian(data[20..]);
        return width is > 0 and <= maxSize && height is > 0 and <= maxSize ? (width, height)
            : throw new InvalidDataException($"{path} must be 1 to {maxSize} pixels wide and high");
    }
}

/// <summary>Maps short names to sprites.</summary>
[ScriptAccessible]
public sealed class SpriteSet : Asset
{
    private readonly Dictionary<string, string> _pathsByName;

    private SpriteSet(Dictionary<string, string> paths) => _pathsByName = paths;

    public IEnumerable<string> Names => _pathsByName.Keys;

    /// <summary>Returns the sprite with the given name, or null if there is none.</summary>
    public Sprite? this[string name] => _pathsByName.TryGetValue(name, out string? path) ? Assets.LoadReferencedAsset<Sprite>(path) : null;

    internal static SpriteSet Read(string path, byte[] data)
    {
        JsonObjectReader file = JsonObjectReader.Parse(path, data);
        return new SpriteSet(file.GetKeys().ToDictionary(name => name, file.GetAssetPath<Sprite>));
    }
}
