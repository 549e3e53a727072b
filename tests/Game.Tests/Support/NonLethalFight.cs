namespace Frameward.Game.Tests.Support;

/// <summary>An endless fight between AI-controlled heroes and monsters of several types. HP is restored in every step, so that no unit dies.</summary>
public sealed class NonLethalFight
{
    public static readonly ArenaSetup PartySetup = new() { Heroes = ["Blade", "Lamplighter", "Veteran", "Lamplighter"] };

    private const int WardenMonsterId = 1101;

    private static readonly int[] MonsterIds = [1001, 1002, 1003, 1004, 1005, 1001, 1006];

    private readonly Arena _arena;
    private readonly List<BattleActor> _fighters = [];

    public NonLethalFight(Arena arena, int monsters)
    {
        _arena = arena;
        _fighters.AddRange(arena.Scene.GetAllHeros());
        for (int seat = 0; seat < _fighters.Count; seat++)
            arena.SendCommand(seat, new ToggleAIFrame { IsToggle = true });
        for (int i = 0; i < monsters; i++)
            _fighters.Add(arena.CreateMonster(i == 0 ? WardenMonsterId : MonsterIds[i % MonsterIds.Length], 8 + i % 10, i / 10 % 9 - 4, isAiEnabled: true));
        foreach (var fighter in _fighters)
            fighter.ProtectControl.AddProtect(30); // limits the damage per hit to 3% of the HP, so that no unit dies within a step
    }

    public BattleActor Boss => _fighters[_arena.Scene.GetAllHeros().Count];

    public void RunStep()
    {
        foreach (var fighter in _fighters)
        {
            var attributes = fighter.UnitData.Attr!;
            if (attributes.HP < attributes.GetMaxHp())
                attributes.SetHp(attributes.GetMaxHp());
        }
        _arena.RunSteps();
    }
}
