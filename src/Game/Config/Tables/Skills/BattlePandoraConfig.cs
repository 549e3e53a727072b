namespace Frameward.Game.Config.Tables.Skills;

/// <summary>Binds a battle script to the id that data uses.</summary>
public sealed class BattlePandoraConfig
{
    public int id;
    public int scriptId; // BattlePandoraScriptConfig
    public ResName[]? resNames;

    /// <summary>A resource that the script uses.</summary>
    public sealed class ResName
    {
        public string? res;
        public int type;
        public int resType; // BattlePandoraResType
        public int isForceShow;
    }
}

public sealed class BattlePandorasConfig : KeyedTable<BattlePandoraConfig>
{
    protected override bool RemembersMisses => true;
}

public enum BattlePandoraResType
{
    Effect = 1,
}
