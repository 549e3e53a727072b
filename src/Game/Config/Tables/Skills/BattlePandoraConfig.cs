using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>Binds a battle script to the id that data uses.</summary>
public sealed class BattlePandoraConfig
{
    public int id;
    [Needed, Names(typeof(BattlePandoraScriptConfig))] public int scriptId;
    public ResName[]? resNames;

    /// <summary>A resource that the script uses.</summary>
    public sealed class ResName
    {
        [Names(typeof(Prefab), ResourceDefine.EFFECT)] public string? res;
        public int type;
        [Names(typeof(BattlePandoraResType))] public int resType;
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
