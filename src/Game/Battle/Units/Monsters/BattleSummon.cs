namespace Frameward.Game.Battle.Units.Monsters;

/// <summary>Something that a skill puts into the scene for a while and that follows its summoner.</summary>
public class BattleSummon : BattleActor
{
    public BattleActorSyncCheckData GetSyncData()
    {
        var data = CreateSyncData();
        if (UnitData?.summonData is { } config)
            data.name = config.id.ToString();
        return data;
    }
}
