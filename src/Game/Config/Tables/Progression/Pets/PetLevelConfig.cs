using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Pets;

/// <summary>The attributes that a hero receives from a pet at a certain level.</summary>
public sealed class PetLevelConfig
{
    [RefersTo(typeof(PetConfig))] public int id;
    public int petLv;
    [RefersTo(typeof(EquipAttrConfig))] public int basicAttr; // EquipAttrConfig, like petMainAttr
    [RefersTo(typeof(EquipAttrConfig))] public int petMainAttr;
}

public sealed class PetLevelsConfig : MultiKeyTable<PetLevelConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["id", "petLv"];

    public PetLevelConfig? GetData(int id, int petLv) => Find(id, petLv);
}
