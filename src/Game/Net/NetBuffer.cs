namespace Frameward.Game.Net;

/// <summary>A fixed area of bytes, filled from its beginning.</summary>
public sealed class NetBuffer(int size)
{
    public static readonly int DafultSize = 512 << 10;

    /// <summary>The length that stands before each frame: little-endian, and without itself.</summary>
    public static readonly int HeaderSize = sizeof(int);

    public readonly byte[] m_Buffer = new byte[size];
    public readonly int Size = size;

    /// <summary>How many bytes are filled.</summary>
    public int m_PosIndex;

    public NetBuffer() : this(DafultSize)
    {
    }

    public void Clear()
    {
        m_PosIndex = 0;
        Array.Clear(m_Buffer);
    }
}
