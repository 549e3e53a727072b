using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Skills;

public sealed class TreasureBoxConfig
{
    public int id;
    public string? resId;
    public string? aniRes; // clip folder
    public string? defaultAni;
    public string? interAni;
    public string? afterAni;
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_MODELBLOCK)] public string? ModelBlock; // layout of the blocked cells
}

public sealed class TreasureBoxsConfig : KeyedTable<TreasureBoxConfig>;
