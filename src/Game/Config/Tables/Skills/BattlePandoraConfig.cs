using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A battle script and the resources that it uses. Other tables refer to it by id.</summary>
public sealed class BattlePandoraConfig
{
    public int id;
    [RequiredValue, RefersTo(typeof(BattlePandoraScriptConfig))] public int scriptId;
    public ResName[]? resNames;

    /// <summary>A resource that the script uses.</summary>
    public sealed class ResName
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? res;
        public int type;
        [RefersTo(typeof(BattlePandoraResType))] public int resType;
        public int isForceShow;
    }
}

public sealed class BattlePandorasConfig : KeyedTable<BattlePandoraConfig>
{
    protected override bool ShouldCacheMissingIds => true;
}

public enum BattlePandoraResType
{
    Effect = 1,
}
