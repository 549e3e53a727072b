namespace Frameward.Game.Battle.States;

public partial class AnimationControl : UnitControl
{
    public AnimationControl(BattleUnit owner) : base(owner)
    {
    }

    public void Update(int delta)
    {
    }

    public void Pause()
    {
    }

    public void Resume()
    {
    }
}

public partial class AnimationClipOverrides
{
}
