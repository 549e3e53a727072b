namespace Frameward.Game.Net;

/// <summary>A fixed-size buffer for received data.</summary>
public sealed class NetBuffer(int size)
{
    public static readonly int DafultSize = 512 << 10;

    /// <summary>The size of the little-endian length field in front of each frame. The length does not include this field.</summary>
    public static readonly int HeaderSize = sizeof(int);

    public readonly byte[] m_Buffer = new byte[size];
    public readonly int Size = size;

    /// <summary>The number of bytes in use.</summary>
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
