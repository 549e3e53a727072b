using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A treasure box.</summary>
public sealed class TreasureBoxConfig
{
    public int id;
    public string? resId;
    public string? aniRes; // folder of the clips
    public string? defaultAni;
    public string? interAni;
    public string? afterAni;
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_MODELBLOCK)] public string? ModelBlock; // layout of the cells it blocks
}

public sealed class TreasureBoxsConfig : KeyedTable<TreasureBoxConfig>;
