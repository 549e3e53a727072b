namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>A fashion position and the badges that count there.</summary>
public sealed class FashionPosConfig
{
    public int pos;
    public Type[]? types; // null = badges add nothing here
    public Unlock[]? unlocks;

    /// <summary>A kind of badge.</summary>
    public sealed class Type
    {
        public int type;
    }

    /// <summary>The badge position that fashion of a range of quality opens.</summary>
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
