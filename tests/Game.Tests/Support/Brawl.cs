namespace Frameward.Game.Tests.Support;

/// <summary>A fight without end in the arena: all heroes by themselves against a crowd of every kind, in which nobody is allowed to fall.</summary>
public sealed class Brawl
{
    public static readonly ArenaSetup Party = new() { Heroes = ["Blade", "Lamplighter", "Veteran", "Lamplighter"] };

    private const int Warden = 1101;

    private static readonly int[] Kinds = [1001, 1002, 1003, 1004, 1005, 1001, 1006];

    private readonly Arena _arena;
    private readonly List<BattleActor> _fighters = [];

    public Brawl(Arena arena, int monsters)
    {
        _arena = arena;
        _fighters.AddRange(arena.Scene.GetAllHeros());
        for (int seat = 0; seat < _fighters.Count; seat++)
            arena.Command(seat, new ToggleAIFrame { IsToggle = true });
        for (int i = 0; i < monsters; i++)
            _fighters.Add(arena.Monster(i == 0 ? Warden : Kinds[i % Kinds.Length], 8 + i % 10, i / 10 % 9 - 4, thinks: true));
        foreach (var fighter in _fighters)
            fighter.ProtectControl.AddProtect(30); // thousandths of its HP a blow: no step takes all of it
    }

    public BattleActor Boss => _fighters[_arena.Scene.GetAllHeros().Count];

    public void Step()
    {
        foreach (var fighter in _fighters)
        {
            var attributes = fighter.UnitData.Attr!;
            if (attributes.HP < attributes.GetMaxHp())
                attributes.SetHp(attributes.GetMaxHp());
        }
        _arena.Steps();
    }
}
