namespace Frameward.Numbers;

/// <summary>A set of 32 flags that can also store a description of the flag that was set last.</summary>
public sealed class FMask(int mask)
{
    public int m_Mask = mask;
    public string? m_MaskData;

    /// <summary>Returns whether any of the given flags is set.</summary>
    public bool HasMask(int mask) => (m_Mask & mask) != 0;

    public void SetMask(int mask, string? data)
    {
        m_Mask |= mask;
        m_MaskData = data;
    }

    public void ClearMask(int mask)
    {
        m_Mask &= ~mask;
        m_MaskData = null;
    }

    public void Clear() => ClearMask(-1);

    public int GetAllMasks() => m_Mask;
    public string? GetMaskData() => m_MaskData;
}
