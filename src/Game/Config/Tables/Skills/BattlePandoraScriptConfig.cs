using Frameward.Game.Config.Database;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A battle script and its limits.</summary>
public sealed class BattlePandoraScriptConfig
{
    public int id;
    [RequiredValue, RefersTo(typeof(TextAsset), "Lua/pandora")] public string? scriptName; // Lua module name after "pandora."
    public int limitNum; // maximum number of running scripts per caster on one unit; 0 = no limit
    public bool isReplace; // at the limit, a new script replaces the oldest one
    public bool isOverlay; // at the limit, the running script gets another stack instead
    public bool isFrameUpdate; // receives an update in every logic step
    public bool isOpenBroadcast;
    public ParamAnalysis[]? paramAnalysiss;

    /// <summary>The position of a script parameter in the parameter list.</summary>
    public sealed class ParamAnalysis
    {
        public int site; // starting at 1
        public int arrayStartSite;
        public int arrayLength;
        public int arrayLengthSite;
        public bool isDynamic;
        [RefersTo(typeof(PandoraValueType))] public int type;
    }
}

public sealed class BattlePandoraScriptsConfig : KeyedTable<BattlePandoraScriptConfig>
{
    protected override bool ShouldCacheMissingIds => true;

    /// <summary>Returns the script names of all rows, including rows that have not been loaded from the database yet.</summary>
    public IEnumerable<string?> GetScriptNames() =>
        (IsStepsQueryMode() ? DBService.Instance.QueryAll<BattlePandoraScriptConfig>(QueryAll) ?? [] : [.. m_Datas.Values]).Select(row => row.scriptName);
}

public enum PandoraValueType
{
    Buff = 1,
    Monster = 2,
    SkillId = 3,
    AttrFour = 4,
    AttrThree = 5,
    AttrFive = 6,
}
