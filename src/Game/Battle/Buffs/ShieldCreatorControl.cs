namespace Frameward.Game.Battle.Buffs;

public partial class ShieldCreatorControl
{
    public ShieldCreatorControl(BattleActor actor)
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
