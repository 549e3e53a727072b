namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>A cosmetic slot and its badge slots.</summary>
public sealed class FashionPosConfig
{
    public int pos;
    public Type[]? types; // null = badges have no effect in this slot
    public Unlock[]? unlocks;

    /// <summary>A type of badge.</summary>
    public sealed class Type
    {
        public int type;
    }

    /// <summary>Defines a badge slot and the quality range of the cosmetic items that unlock it.</summary>
    public sealed class Unlock
    {
        public int pos;
        public int minQuality;
        public int maxQuality;
    }
}

public sealed class FashionPossConfig : KeyedTable<FashionPosConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["pos"];
}
