namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>An engraving on equipment.</summary>
public sealed class ArtifactConfig
{
    public int natureId;
    public int index;
    public int source; // 1 = natureAdds contains EquipAttrConfig ids, otherwise EquipRandConfig ids
    public int[]? natureAdds;
    public int score;
}

public sealed class ArtifactsConfig : MultiKeyTable<ArtifactConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["natureId", "index"];

    public ArtifactConfig? GetData(int id, int index) => Find(id, index);
}
