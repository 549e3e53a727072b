using Frameward.Game.Config.Database;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A battle script and how often it may run.</summary>
public sealed class BattlePandoraScriptConfig
{
    public int id;
    [RequiredValue, RefersTo(typeof(TextAsset), "Lua/pandora")] public string? scriptName; // Lua module below "pandora."
    public int limitNum; // scripts of one caster on one unit; 0 = no limit
    public bool isReplace; // at the limit the oldest ends
    public bool isOverlay; // at the limit the script goes on with one more runner
    public bool isFrameUpdate; // updated in every logic step
    public bool isOpenBroadcast;
    public ParamAnalysis[]? paramAnalysiss;

    /// <summary>Where a parameter of the script stands in its list.</summary>
    public sealed class ParamAnalysis
    {
        public int site; // from 1
        public int arrayStartSite;
        public int arrayLength;
        public int arrayLengthSite;
        public bool isDynamic;
        [RefersTo(typeof(PandoraValueType))] public int type;
    }
}

public sealed class BattlePandoraScriptsConfig : KeyedTable<BattlePandoraScriptConfig>
{
    protected override bool CachesMissingIds => true;

    /// <summary>Of all rows, also where they are otherwise fetched one by one.</summary>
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
