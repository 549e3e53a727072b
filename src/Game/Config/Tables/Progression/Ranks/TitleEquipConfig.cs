namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>A title that a player wears.</summary>
public sealed class TitleEquipConfig
{
    public int id;
    public int titleBasicAttr; // EquipAttrConfig, as titleMainAttr
    public int titleMainAttr;
    public int titleAttrMark; // EquipRandConfig
    public int attachRateScore;
}

public sealed class TitleEquipsConfig : KeyedTable<TitleEquipConfig>;
