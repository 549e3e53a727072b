namespace Frameward.Game.Battle.Buffs;

public partial class BuffControl
{
    public BuffControl(BattleActor actor)
    {
    }

    public void UpdateLogic(int delta)
    {
    }

    /// <summary>Whether a buff of the type works on the actor.</summary>
    public bool HasBuff(int type) => false;

    public bool HasStunBuff() => false;

    public void SceneUnitDead(int entityId)
    {
    }

    public void DeadRemoveAllBuffs()
    {
    }

    public void ForceRemoveAllBuffs()
    {
    }

    public BuffControlSyncData GetSyncData() => new();
}
