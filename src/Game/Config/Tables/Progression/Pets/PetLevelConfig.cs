namespace Frameward.Game.Config.Tables.Progression.Pets;

/// <summary>What a pet adds at a level.</summary>
public sealed class PetLevelConfig
{
    public int id;
    public int petLv;
    public int basicAttr; // EquipAttrConfig, as petMainAttr
    public int petMainAttr;
}

public sealed class PetLevelsConfig : ListTable<PetLevelConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["id", "petLv"];

    public PetLevelConfig? GetData(int id, int petLv) => Find(id, petLv);
}
