namespace Frameward.Game.Battle.Skills.Projectiles;

public partial class TrackLogic
{
    public TrackLogic(BattleUnit unit, SkillActionTrackData data, BattleUnit target)
    {
    }

    public void UpdateLogic(int delta)
    {
    }

    /// <summary>The point at a distance along the track.</summary>
    public FVector3 CalcPositionByDist(FFactor dist) => FVector3.zero;

    /// <summary>Shortens a step that would carry the unit past its target.</summary>
    public void JudgeIsTrckOutOfRang(ref FVector3 deltaPos)
    {
    }

    public void Dispose()
    {
    }
}
