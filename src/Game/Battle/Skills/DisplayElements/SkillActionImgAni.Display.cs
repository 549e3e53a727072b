using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Shows the name of the skill as an animated image, except for skills of other players.</summary>
public sealed class SkillActionImgAni : SkillAction<SkillActionImgAniData>
{
    private OrnamentSkill? skillShow;

    public override void StartAction(int frameIndex)
    {
        if (BattleView.IsShown && BattleHelper.CheckSelfPlayerEffectEnable(m_Actor))
            skillShow = BattleView.Ornament.PlaySkillImageAni(m_Data.aniName, m_Data.imgName);
    }

    public override void PauseAction(int frameIndex) => skillShow?.Pause();
    public override void ResumeAction(int frameIndex) => skillShow?.Resume();
    public override void BreakAction(int frameIndex) => skillShow?.Relesase();
    public override void ResetState() => skillShow = null;
}

public sealed class SkillActionImgAniData(SkillActionImgAniItem item) : ISkillActionData
{
    public readonly string? aniName = item.aniClipName;
    public readonly string? imgName = item.imgName;

    internal override void CollectPreloads(in PreloadCollector list)
    {
        if (list.IsRemoteHero)
            return;
        list.Add(PRELOAD_RES_TYPE.Ani, aniName, ResourceDefine.ANI_SKILLIMG + "/");
        list.Add(PRELOAD_RES_TYPE.Sprite, imgName, ResourceDefine.UI_SKILLNAME_ICON + "/");
    }
}
