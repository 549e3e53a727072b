using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Progression.Ranks;

public sealed class TalentConfig
{
    public int id;
    public Attr[]? attrs;
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraId; // battle script that runs while the talent is active; 0 = none

    /// <summary>An attribute and the amount that each talent level adds to it.</summary>
    public sealed class Attr
    {
        public int propType;
        public int subPropType;
        public int grownParam;
    }
}

public sealed class TalentsConfig : KeyedTable<TalentConfig>;
