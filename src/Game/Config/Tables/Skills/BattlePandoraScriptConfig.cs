namespace Frameward.Game.Config.Tables.Skills;

public partial class BattlePandoraScriptConfig
{
    public partial class ParamAnalysis
    {
    }
}

public partial class BattlePandoraScriptsConfig : ConfigContainer
{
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
