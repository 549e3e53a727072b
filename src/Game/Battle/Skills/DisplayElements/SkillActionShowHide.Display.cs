using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.View;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Shows the caster, or hides it until the element ends.</summary>
public sealed class SkillActionShowHide : SkillAction<SkillActionShowHideData>
{
    private bool IsJobSummonEnable; // a summon that the player's settings hide is left alone

    public override void StartAction(int frameIndex)
    {
        IsJobSummonEnable = BattleQualitySetting.JobSummonDisEnable(m_Actor);
        if (IsJobSummonEnable)
            BattleHelper.AvatarShowAndHide(m_Actor, m_Data.isShow);
    }

    public override void EndAction(int frameIndex)
    {
        if (IsJobSummonEnable && !m_Data.isShow)
            BattleHelper.AvatarShowAndHide(m_Actor, true);
    }

    public override void BreakAction(int frameIndex) => EndAction(frameIndex);
    public override void ResetState() => IsJobSummonEnable = false;
}

public sealed class SkillActionShowHideData(SkillActionShowHideItem item) : ISkillActionData
{
    public readonly bool isShow = item.isShow;
}
