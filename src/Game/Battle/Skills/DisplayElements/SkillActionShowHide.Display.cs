using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Shows the caster, or hides it until this timeline element ends. Its own player still sees it half transparent.</summary>
public sealed class SkillActionShowHide : SkillAction<SkillActionShowHideData>
{
    public override void StartAction(int frameIndex) => SetVisible(m_Data.isShow);

    public override void EndAction(int frameIndex)
    {
        if (!m_Data.isShow)
            SetVisible(true);
    }

    public override void BreakAction(int frameIndex) => EndAction(frameIndex);

    private void SetVisible(bool isVisible)
    {
        if (m_Actor.IsMainActor())
            m_Actor.Avatar.IsTranslucent = !isVisible;
        else
            BattleHelper.AvatarShowAndHide(m_Actor, isVisible);
    }
}

public sealed class SkillActionShowHideData(SkillActionShowHideItem item) : ISkillActionData
{
    public readonly bool isShow = item.isShow;
}
