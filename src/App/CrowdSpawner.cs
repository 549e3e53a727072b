using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.States;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.App;

/// <summary>Spawns a crowd of monsters at the start of a battle to measure rendering performance.</summary>
public sealed class CrowdSpawner : Component
{
    private const int RowCount = 6;

    public int Count { get; set; }

    protected override void OnUpdate()
    {
        if (BattleMain.Instance.BattleScene is not { MainActor: { } hero } scene)
            return;
        var monsters = DataManager.GetContainer<MonstersConfig>();
        int columnCount = (Count + RowCount - 1) / RowCount;
        for (int i = 0; i < Count; i++)
        {
            int column = i / RowCount, row = i % RowCount;
            float z = 1.8f - row * 0.8f, x = (column + 0.5f) / columnCount * 12 - 4 + z * 0.2f;
            var position = hero.GetPosition() with { z = 0 } + new FVector3(x, 0, z);
            var monster = scene.CreateMonster(new LevelMonsterData(monsters.GetData(FirstMonsterId + (i + column) % MonsterIdCount)!),
                null, position, new FVector3(0f, 270, 0), false);
            if (i % 2 == 0)
                monster.ActionStateController.EnterState(ACTION_STATE.Run, [], true);
        }
        Destroy();
    }

    /// <summary>The sample game's common monsters have consecutive ids, starting with FirstMonsterId.</summary>
    private const int FirstMonsterId = 1001, MonsterIdCount = 5;
}
