namespace Frameward.Game.Battle.Skills.Timeline;

/// <summary>One element of a skill action file, ready to be played: its data, and the way to make an element that plays them.</summary>
internal sealed class ElementRecipe(ISkillActionData data, Func<SkillAction> create)
{
    public ISkillActionData Data => data;

    /// <summary>Null for the records that no element plays.</summary>
    public static ElementRecipe? For(ISkillActionElement record) => record switch
    {
        SkillActionAnimationItem item => Of<SkillActionAni>(new SkillActionAniData(item)),
        SkillActionEffectItem item => Of<SkillActionEff>(new SkillActionEffData(item)),
        SkillActionAudioItem item => Of<SkillActionAudio>(new SkillActionAudioData(item)),
        SkillActionTrajectoryItem item => Of<SkillActionTrajectory>(new SkillActionTrajectoryData(item)),
        SkillActionScreenShakeItem item => Of<SkillActionScreenShake>(new SkillActionScreenShakeData(item)),
        SkillActionBuffItem item => Of<SkillActionBuff>(new SkillActionBuffData(item)),
        SkillActionFrameGrabItem item => Of<SkillActionGrab>(new SkillActionFrameGrabData(item)),
        SkillActionComboItem item => Of<SkillActionCombo>(new SkillActionComboData(item)),
        SkillActionPropModifyItem item => Of<SkillActionPropModify>(new SkillActionPropModifyData(item)),
        SkillActionFrameBreakItem item => Of<SkillActionFrameBreak>(new SkillActionFrameBreakData(item)),
        SkillActionSummonItem item => Of<SkillActionSummon>(new SkillActionSummonData(item)),
        SkillActionAvatarItem item => Of<SkillActionAvatarChange>(new SkillActionAvatarData(item)),
        SkillActionAdsorbItem item => Of<SkillActionAdsorb>(new SkillActionAdsorbData(item)),
        SkillActionScreenEffectItem item => Of<SkillActionScreenEffect>(new SkillActionScreenEffectData(item)),
        SkillActionJoystickItem item => Of<SkillActionJoystick>(new SkillActionJoystickData(item)),
        SkillActionShowHideItem item => Of<SkillActionShowHide>(new SkillActionShowHideData(item)),
        SkillActionImgAniItem item => Of<SkillActionImgAni>(new SkillActionImgAniData(item)),
        SkillActionWarnItem item => Of<SkillActionWarn>(new SkillActionWarnData(item)),
        SkillActionDirJoystickItem item => Of<SkilActionDirJoystick>(new SkillActionDirJoystickData(item)),
        SkillActionAvatarScaleItem item => Of<SkillActionAvatarScale>(new SkillActionAvatarScaleData(item)),
        SkillActionShaderEffectItem item => Of<SkillActionShaderEffect>(new SkillActionShaderEffectData(item)),
        SkillActionBreakFreerItem => Of<SkillActionBreakFreer>(new SkillActionBreakFreerData()),
        SkillActionPandoraItem item => Of<SkillActionPandora>(new SkillActionPandoraData(item)),
        SkillActionChangeDirItem item => Of<SkillActionChangeDir>(new SkillActionChangeDirData(item)),
        SkillActionAnimation2DItem item => Of<SkillActionAni2D>(new SkillActionAni2DData(item)),
        SkillActionTrackItem item => Of<SkillActionTrack>(new SkillActionTrackData(item)),
        SkillActionUIAlphaItem item => Of<SkillActionUIAlphe>(new SkillActionUIAlphaData(item)),
        SkillCounterItem => Of<SkillActionCounter>(new SkillCounterData()),
        SkillHaloBoxItem item => Of<SkillActionHalo>(new SkillActionHaloData(item)),
        _ => null,
    };

    public SkillAction CreateElement()
    {
        var element = create();
        element.SetData(data);
        return element;
    }

    private static ElementRecipe Of<TElement>(ISkillActionData data) where TElement : SkillAction, new() => new(data, static () => new TElement());
}
