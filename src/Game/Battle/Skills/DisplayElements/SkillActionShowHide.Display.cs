using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Shows the caster, or hides it until this timeline element ends.</summary>
public sealed class SkillActionShowHide : SkillAction<SkillActionShowHideData>
{
    public override void StartAction(int frameIndex) => BattleHelper.AvatarShowAndHide(m_Actor, m_Data.isShow);

    public override void EndAction(int frameIndex)
    {
        if (!m_Data.isShow)
            BattleHelper.AvatarShowAndHide(m_Actor, true);
    }

    public override void BreakAction(int frameIndex) => EndAction(frameIndex);
}

public sealed class SkillActionShowHideData(SkillActionShowHideItem item) : ISkillActionData
{
    public readonly bool isShow = item.isShow;
}
