using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>A title that a player can wear.</summary>
public sealed class TitleEquipConfig
{
    public int id;
    [RefersTo(typeof(EquipAttrConfig))] public int titleBasicAttr;
    [RefersTo(typeof(EquipAttrConfig))] public int titleMainAttr;
    [RefersTo(typeof(EquipRandConfig))] public int titleAttrMark;
    public int attachRateScore;
}

public sealed class TitleEquipsConfig : KeyedTable<TitleEquipConfig>;
