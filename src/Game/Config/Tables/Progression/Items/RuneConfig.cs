using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>Defines how the runes that a hero collects in a battle are spent.</summary>
public sealed class RuneConfig
{
    public int index;
    [RefersTo(typeof(RUNE_TYPE))] public int type;
    [Ascending(nameof(Expend.num))] public Expend[]? expends; // the last entry that the collected runes can pay for applies

    /// <summary>The battle script <c>id</c>, which costs <c>num</c> runes.</summary>
    public sealed class Expend
    {
        public int num;
        [RefersTo(typeof(BattlePandoraConfig))] public int id;
    }
}

public sealed class RunesConfig : KeyedTable<RuneConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["index"];
}
