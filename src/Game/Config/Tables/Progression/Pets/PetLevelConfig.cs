using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Pets;

/// <summary>What a pet adds at a level.</summary>
public sealed class PetLevelConfig
{
    [Names(typeof(PetConfig))] public int id;
    public int petLv;
    [Names(typeof(EquipAttrConfig))] public int basicAttr; // EquipAttrConfig, as petMainAttr
    [Names(typeof(EquipAttrConfig))] public int petMainAttr;
}

public sealed class PetLevelsConfig : ListTable<PetLevelConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["id", "petLv"];

    public PetLevelConfig? GetData(int id, int petLv) => Find(id, petLv);
}
