namespace Frameward.Game.Battle.Scene;

// How entities come into the room. Each operation makes its object first: the order in which objects are made numbers them.
public partial class BattleScene
{
    public BattleHero CreateHero(PlayerData playerData, bool isMain)
    {
        var hero = new BattleHero();
        AddIndexEntity(hero);
        hero.SetCamp(playerData.Camp);
        hero.Create(playerData, isMain, null);
        hero.SetScene(this);
        if (isMain)
            MainActor = hero;
        m_Heros.Add(hero);
        hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaHeroInited);
        hero.EndCreate();
        return hero;
    }

    /// <summary>Lets a dead unit's drops fall after so many ms.</summary>
    public void CheckMonsterDrop(BattleUnit unit, int delay) { }

    /// <summary>Lets the next step take a player's hero out of the room.</summary>
    public void PlayerLeaveUid(ulong uid) => m_Heros.Find(hero => hero.GetUid() == uid)?.ReadyRemove();

    public BattleMonster CreateMonster(LevelMonsterData data, BattleUnit? master, FVector3 pos, FVector3 rot, bool openAI)
    {
        var monster = new BattleMonster();
        AddIndexEntity(monster);
        monster.SetScene(this);
        monster.Create(data, master);
        monster.CacheBirthPos(pos);
        monster.SetPosition(pos, true);
        monster.SetRotation(rot, true);
        monster.SetAiEnable(openAI);
        m_Monsters.Add(monster);
        monster.CheckVisibleInScene();
        monster.EndCreate();
        return monster;
    }
}
