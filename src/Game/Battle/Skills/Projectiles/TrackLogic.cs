namespace Frameward.Game.Battle.Skills.Projectiles;

public partial class TrackLogic
{
    public TrackLogic(BattleUnit unit, SkillActionTrackData data, BattleUnit target)
    {
    }

    public void UpdateLogic(int delta)
    {
    }

    public void Dispose()
    {
    }
}
