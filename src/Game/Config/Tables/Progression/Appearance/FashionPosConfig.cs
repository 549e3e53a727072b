namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>A fashion slot and its badge slots.</summary>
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

    /// <summary>A badge slot that is unlocked by fashion items within a quality range.</summary>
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
