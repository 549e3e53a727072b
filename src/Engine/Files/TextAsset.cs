using System.Text;

namespace Frameward.Engine;

/// <summary>A file as it is: a text, or bytes.</summary>
[Scripted]
public sealed class TextAsset(byte[] bytes) : Asset
{
    private string? _text;

    public byte[] Bytes { get; } = bytes;

    /// <summary>The bytes as UTF-8, without a byte-order mark.</summary>
    public string Text => _text ??= Encoding.UTF8.GetString(Bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? Bytes.AsSpan(3) : Bytes);
}
