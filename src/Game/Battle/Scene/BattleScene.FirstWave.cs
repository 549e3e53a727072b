namespace Frameward.Game.Battle.Scene;

// Until the phases of a room send their monsters in, the first ones stand there from the start.
public partial class BattleScene
{
    public void CreateFirstMonsters()
    {
        const float apart = 1.4f, aside = 0.6f;
        var file = Room.SceneData.m_Database;
        if (file.PhaseGroups is not [{ Phases: [var phase, ..] }, ..])
            return;
        foreach (int id in phase.entityIds)
        {
            if (file.Entitys.Find(entity => entity.Globalid == id) is not LevelSceneMonsterDatabase { Waves: [{ Groups: [var group, ..] }, ..] } spawn)
                continue;
            int[] monsters = DataManager.GetContainer<MonsterGroupsConfig>().GetData(group.ID)?.monsters ?? [];
            for (int i = 0; i < monsters.Length; i++)
            {
                var place = new FVector3(spawn.Position[0] + (i - (monsters.Length - 1) / 2f) * apart, 0f, spawn.Position[2] + (i % 2 == 0 ? -aside : aside));
                if (DataManager.GetContainer<MonstersConfig>().GetData(monsters[i]) is { } config)
                    CreateMonster(new LevelMonsterData(config), null, place + new FVector3(Room.Position), new FVector3(0f, 270, 0), false);
            }
        }
    }
}
