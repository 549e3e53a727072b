using Frameward.Game.Battle.Skills.DisplayElements;
using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Skills.Projectiles;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;
using Frameward.Game.SkillFiles.DisplayElements;
using Frameward.Game.SkillFiles.InputElements;
using Kind = Frameward.Game.SkillFiles.SkillActionElementType;

namespace Frameward.Game.Battle.Skills.Timeline;

/// <summary>Creates the timeline elements for one record of a skill action file. All of them share the same settings.</summary>
internal sealed class TimelineElementFactory(ISkillActionData data, Func<SkillAction> createElement)
{
    public ISkillActionData Data => data;

    // CS8524 can be ignored, because undefined enum values have already been filtered out.
#pragma warning disable CS8524
    /// <summary>Creates the factory for a record.</summary>
    /// <remarks>Returns null if <see cref="TimelineDefinition"/> reads the record directly, or if the class of the record does not match its type.</remarks>
    public static TimelineElementFactory? CreateFactoryForRecord(ISkillActionElement record) => record.type switch
    {
        Kind.Animation => CreateFactoryForType<SkillActionAnimationItem, SkillActionAniData, SkillActionAni>(record, item => new(item)),
        // Shows a visual effect. Set isReleaseWhenBreaked to remove the effect when the cast is interrupted.
        Kind.Effect => CreateFactoryForType<SkillActionEffectItem, SkillActionEffData, SkillActionEff>(record, item => new(item)),
        // The sound plays to the end. To stop it when the skill is interrupted, set stopAudio for the skill.
        Kind.Audio => CreateFactoryForType<SkillActionAudioItem, SkillActionAudioData, SkillActionAudio>(record, item => new(item)),
        // These records do not create timeline elements. BreakHurt marks the frames in which interrupting the skill counts as a counter hit.
        Kind.AttackBox or Kind.HurtBox or Kind.BreakHurt => null,
        // Launches a projectile, which keeps flying after the element has ended.
        Kind.Trajectory => CreateFactoryForType<SkillActionTrajectoryItem, SkillActionTrajectoryData, SkillActionTrajectory>(record, item => new(item)),
        Kind.ScreenShake => CreateFactoryForType<SkillActionScreenShakeItem, SkillActionScreenShakeData, SkillActionScreenShake>(record, item => new(item)),
        // Adds a buff to the caster or removes buffs from it. To make an added buff end with the element, set willDeleteBuffOnEnd and willDeletaBuffOnBreak.
        Kind.Buff => CreateFactoryForType<SkillActionBuffItem, SkillActionBuffData, SkillActionBuff>(record, item => new(item)),
        Kind.FrameGrab => CreateFactoryForType<SkillActionFrameGrabItem, SkillActionFrameGrabData, SkillActionGrab>(record, item => new(item)),
        Kind.Combo => CreateFactoryForType<SkillActionComboItem, SkillActionComboData, SkillActionCombo>(record, item => new(item)),
        // PropModify elements move the caster, either to a destination or at a given speed. A move to a destination can continue after the element has ended.
        Kind.PropModify => CreateFactoryForType<SkillActionPropModifyItem, SkillActionPropModifyData, SkillActionPropModify>(record, item => new(item)),
        // Changes what can interrupt the skill. The change persists after the element ends.
        Kind.FrameBreak => CreateFactoryForType<SkillActionFrameBreakItem, SkillActionFrameBreakData, SkillActionFrameBreak>(record, item => new(item)),
        // Summons units. They remain after the element has ended, because their lifetime is configured separately.
        Kind.Summon => CreateFactoryForType<SkillActionSummonItem, SkillActionSummonData, SkillActionSummon>(record, item => new(item)),
        // Changes the caster's weapon or, if the caster is a monster, its model. The change can last longer than the element.
        Kind.AvatarChange => CreateFactoryForType<SkillActionAvatarItem, SkillActionAvatarData, SkillActionAvatarChange>(record, item => new(item)),
        // Creates a vortex. It remains after the element has ended, because its lifetime is configured separately.
        Kind.Adsorb => CreateFactoryForType<SkillActionAdsorbItem, SkillActionAdsorbData, SkillActionAdsorb>(record, item => new(item)),
        Kind.ScreenEffect => CreateFactoryForType<SkillActionScreenEffectItem, SkillActionScreenEffectData, SkillActionScreenEffect>(record, item => new(item)),
        Kind.Joystick => CreateFactoryForType<SkillActionJoystickItem, SkillActionJoystickData, SkillActionJoystick>(record, item => new(item)),
        Kind.ShowHide => CreateFactoryForType<SkillActionShowHideItem, SkillActionShowHideData, SkillActionShowHide>(record, item => new(item)),
        // Shows the name of the skill as an animated image. The animation continues after the element has ended, but stops if the element is interrupted.
        Kind.SkillImgAnimation => CreateFactoryForType<SkillActionImgAniItem, SkillActionImgAniData, SkillActionImgAni>(record, item => new(item)),
        Kind.Warn => CreateFactoryForType<SkillActionWarnItem, SkillActionWarnData, SkillActionWarn>(record, item => new(item)),
        Kind.DirJoystick => CreateFactoryForType<SkillActionDirJoystickItem, SkillActionDirJoystickData, SkilActionDirJoystick>(record, item => new(item)),
        // Scales the caster. The scale is kept after the element has ended, unless isResetWhenEnd is set.
        Kind.AvatarScale => CreateFactoryForType<SkillActionAvatarScaleItem, SkillActionAvatarScaleData, SkillActionAvatarScale>(record, item => new(item)),
        // The shader effect lasts as long as the timeline element, unless the cast is interrupted.
        Kind.ShaderEffect => CreateFactoryForType<SkillActionShaderEffectItem, SkillActionShaderEffectData, SkillActionShaderEffect>(record, item => new(item)),
        Kind.BreakFreer => CreateFactoryForType<SkillActionBreakFreerItem, SkillActionBreakFreerData, SkillActionBreakFreer>(record, _ => new()),
        // Starts a battle script. It continues after the element has ended, unless m_bOverIsRemove is set.
        Kind.Pandora => CreateFactoryForType<SkillActionPandoraItem, SkillActionPandoraData, SkillActionPandora>(record, item => new(item)),
        // Turns the caster. The caster keeps the new direction after the element has ended.
        Kind.ChangeDir => CreateFactoryForType<SkillActionChangeDirItem, SkillActionChangeDirData, SkillActionChangeDir>(record, item => new(item)),
        Kind.Animation2D => CreateFactoryForType<SkillActionAnimation2DItem, SkillActionAni2DData, SkillActionAni2D>(record, item => new(item)),
        Kind.Track => CreateFactoryForType<SkillActionTrackItem, SkillActionTrackData, SkillActionTrack>(record, item => new(item)),
        Kind.UIAlpha => CreateFactoryForType<SkillActionUIAlphaItem, SkillActionUIAlphaData, SkillActionUIAlphe>(record, item => new(item)),
        Kind.Counter => CreateFactoryForType<SkillCounterItem, SkillCounterData, SkillActionCounter>(record, _ => new()),
        Kind.HaloBox => CreateFactoryForType<SkillHaloBoxItem, SkillActionHaloData, SkillActionHalo>(record, item => new(item)),
    };
#pragma warning restore CS8524

    public SkillAction CreateElement()
    {
        var element = createElement();
        element.SetData(data);
        return element;
    }

    /// <summary>
    /// Creates a factory for timeline elements of type TElement. Returns null if the record is not a TRecord, which can happen in corrupted files.
    /// </summary>
    private static TimelineElementFactory? CreateFactoryForType<TRecord, TData, TElement>(ISkillActionElement record, Func<TRecord, TData> readData)
        where TRecord : ISkillActionElement where TData : ISkillActionData where TElement : SkillAction<TData>, new() =>
        record is TRecord item ? new TimelineElementFactory(readData(item), static () => new TElement()) : null;
}
