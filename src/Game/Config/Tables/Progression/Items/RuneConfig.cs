using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>How runes gathered in a battle are spent.</summary>
public sealed class RuneConfig
{
    public int index;
    [RefersTo(typeof(RUNE_TYPE))] public int type;
    [Ascending(nameof(Expend.num))] public Expend[]? expends; // the last that the held runes pay for is taken

    /// <summary>The battle script <c>id</c> for <c>num</c> runes.</summary>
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
