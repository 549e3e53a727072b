namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>A fashion position and the badge types that have an effect there.</summary>
public sealed class FashionPosConfig
{
    public int pos;
    public Type[]? types; // null = badges have no effect in this position
    public Unlock[]? unlocks;

    /// <summary>A type of badge.</summary>
    public sealed class Type
    {
        public int type;
    }

    /// <summary>The badge position that is unlocked by fashion within a quality range.</summary>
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
