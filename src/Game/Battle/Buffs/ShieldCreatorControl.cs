namespace Frameward.Game.Battle.Buffs;

public partial class ShieldCreatorControl
{
    public ShieldCreatorControl(BattleActor actor)
    {
    }

    /// <summary>The percentage of max HP above which healing becomes a shield; 100 when none does.</summary>
    public int GetMinShieldCreatorThreshold(bool addBySelf) => 100;

    public void CheckCreateShield(long hpAddValue, bool addBySelf)
    {
    }

    public void RemoveAll()
    {
    }

    public void Dispose()
    {
    }
}

public partial class ShieldCreator
{
}

public enum ShieldCreatorSourceType
{
    None = 0,
    PandoraScript = 1,
}
