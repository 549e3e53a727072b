using System.Text;

namespace Frameward.Engine;

/// <summary>A file that is provided as text or bytes, without further processing.</summary>
[ScriptAccessible]
public sealed class TextAsset(byte[] bytes) : Asset
{
    private string? _text;

    public byte[] Bytes { get; } = bytes;

    /// <summary>The content decoded as UTF-8, without a byte-order mark.</summary>
    public string Text => _text ??= Encoding.UTF8.GetString(Bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? Bytes.AsSpan(3) : Bytes);
}
