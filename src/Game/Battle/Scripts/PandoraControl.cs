namespace Frameward.Game.Battle.Scripts;

public partial class PandoraControl : UnitControl
{
    public PandoraControl(BattleUnit owner) : base(owner)
    {
    }

    public void UpdateLogic(int delta)
    {
    }

    public void ClearPandora()
    {
    }
}
