namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>An engraving of equipment.</summary>
public sealed class ArtifactConfig
{
    public int natureId;
    public int index;
    public int source; // 1 = natureAdds are EquipAttrConfig, else EquipRandConfig
    public int[]? natureAdds;
    public int score;
}

public sealed class ArtifactsConfig : ListTable<ArtifactConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["natureId", "index"];

    public ArtifactConfig? GetData(int id, int index) => Find(id, index);
}
