using Frameward.Game.Battle.Skills.DisplayElements;
using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Skills.Projectiles;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;
using Frameward.Game.SkillFiles.DisplayElements;
using Frameward.Game.SkillFiles.InputElements;
using Kind = Frameward.Game.SkillFiles.SkillActionElementType;

namespace Frameward.Game.Battle.Skills.Timeline;

/// <summary>One element of a skill action file, ready to be played: its data, and the way to make an element that plays them.</summary>
internal sealed class SkillElementFactory(ISkillActionData data, Func<SkillAction> createElement)
{
    public ISkillActionData Data => data;

    // Every kind has a row here, or this does not compile. A number without a name never comes this far.
#pragma warning disable CS8524
    /// <summary>Null for what the timeline itself takes in, see <see cref="SkillActionDefinition"/>.</summary>
    /// <remarks>Every element ends with its timeline, and what it did with it. A row tells what of it outlasts the cast, and by which fields.</remarks>
    public static SkillElementFactory? CreateForRecord(ISkillActionElement record) => record.type switch
    {
        Kind.Animation => CreateForType<SkillActionAnimationItem, SkillActionAniData, SkillActionAni>(record, item => new(item)),
        // Outlasts: the effect has its own time, unless it has isReleaseWhenBreaked.
        Kind.Effect => CreateForType<SkillActionEffectItem, SkillActionEffData, SkillActionEff>(record, item => new(item)),
        // Outlasts: the sound is heard to its end.
        Kind.Audio => CreateForType<SkillActionAudioItem, SkillActionAudioData, SkillActionAudio>(record, item => new(item)),
        Kind.AttackBox or Kind.HurtBox or Kind.BreakHurt => null,
        // Outlasts: the projectile flies on.
        Kind.Trajectory => CreateForType<SkillActionTrajectoryItem, SkillActionTrajectoryData, SkillActionTrajectory>(record, item => new(item)),
        Kind.ScreenShake => CreateForType<SkillActionScreenShakeItem, SkillActionScreenShakeData, SkillActionScreenShake>(record, item => new(item)),
        // Outlasts: the buff has its own time, unless it has willDeleteBuffOnEnd or, for a break, willDeletaBuffOnBreak.
        Kind.Buff => CreateForType<SkillActionBuffItem, SkillActionBuffData, SkillActionBuff>(record, item => new(item)),
        Kind.FrameGrab => CreateForType<SkillActionFrameGrabItem, SkillActionFrameGrabData, SkillActionGrab>(record, item => new(item)),
        Kind.Combo => CreateForType<SkillActionComboItem, SkillActionComboData, SkillActionCombo>(record, item => new(item)),
        // Outlasts: a way that has begun is gone to its end, unless the cast is broken; a speed never.
        Kind.PropModify => CreateForType<SkillActionPropModifyItem, SkillActionPropModifyData, SkillActionPropModify>(record, item => new(item)),
        Kind.FrameBreak => CreateForType<SkillActionFrameBreakItem, SkillActionFrameBreakData, SkillActionFrameBreak>(record, item => new(item)),
        // Outlasts: the summoned stay as long as their rules say.
        Kind.Summon => CreateForType<SkillActionSummonItem, SkillActionSummonData, SkillActionSummon>(record, item => new(item)),
        // Outlasts: a look with a time of its own (isUseTime, durationTime).
        Kind.AvatarChange => CreateForType<SkillActionAvatarItem, SkillActionAvatarData, SkillActionAvatarChange>(record, item => new(item)),
        // Outlasts: the field ends by its own rules.
        Kind.Adsorb => CreateForType<SkillActionAdsorbItem, SkillActionAdsorbData, SkillActionAdsorb>(record, item => new(item)),
        Kind.ScreenEffect => CreateForType<SkillActionScreenEffectItem, SkillActionScreenEffectData, SkillActionScreenEffect>(record, item => new(item)),
        Kind.Joystick => CreateForType<SkillActionJoystickItem, SkillActionJoystickData, SkillActionJoystick>(record, item => new(item)),
        Kind.ShowHide => CreateForType<SkillActionShowHideItem, SkillActionShowHideData, SkillActionShowHide>(record, item => new(item)),
        // Outlasts: the picture runs out, unless the cast is broken.
        Kind.SkillImgAnimation => CreateForType<SkillActionImgAniItem, SkillActionImgAniData, SkillActionImgAni>(record, item => new(item)),
        Kind.Warn => CreateForType<SkillActionWarnItem, SkillActionWarnData, SkillActionWarn>(record, item => new(item)),
        Kind.DirJoystick => CreateForType<SkillActionDirJoystickItem, SkillActionDirJoystickData, SkilActionDirJoystick>(record, item => new(item)),
        // Outlasts: the size, without isResetWhenEnd.
        Kind.AvatarScale => CreateForType<SkillActionAvatarScaleItem, SkillActionAvatarScaleData, SkillActionAvatarScale>(record, item => new(item)),
        // Outlasts: the colour has its own time, unless the cast is broken.
        Kind.ShaderEffect => CreateForType<SkillActionShaderEffectItem, SkillActionShaderEffectData, SkillActionShaderEffect>(record, item => new(item)),
        Kind.BreakFreer => CreateForType<SkillActionBreakFreerItem, SkillActionBreakFreerData, SkillActionBreakFreer>(record, _ => new()),
        // Outlasts: the script, without m_bOverIsRemove.
        Kind.Pandora => CreateForType<SkillActionPandoraItem, SkillActionPandoraData, SkillActionPandora>(record, item => new(item)),
        // Outlasts: the direction.
        Kind.ChangeDir => CreateForType<SkillActionChangeDirItem, SkillActionChangeDirData, SkillActionChangeDir>(record, item => new(item)),
        Kind.Animation2D => CreateForType<SkillActionAnimation2DItem, SkillActionAni2DData, SkillActionAni2D>(record, item => new(item)),
        Kind.Track => CreateForType<SkillActionTrackItem, SkillActionTrackData, SkillActionTrack>(record, item => new(item)),
        Kind.UIAlpha => CreateForType<SkillActionUIAlphaItem, SkillActionUIAlphaData, SkillActionUIAlphe>(record, item => new(item)),
        Kind.Counter => CreateForType<SkillCounterItem, SkillCounterData, SkillActionCounter>(record, _ => new()),
        Kind.HaloBox => CreateForType<SkillHaloBoxItem, SkillActionHaloData, SkillActionHalo>(record, item => new(item)),
    };
#pragma warning restore CS8524

    public SkillAction CreateElement()
    {
        var element = createElement();
        element.SetData(data);
        return element;
    }

    /// <summary>Null when a damaged file gives a record the number of another kind.</summary>
    private static SkillElementFactory? CreateForType<TRecord, TData, TElement>(ISkillActionElement record, Func<TRecord, TData> readData)
        where TRecord : ISkillActionElement where TData : ISkillActionData where TElement : SkillAction<TData>, new() =>
        record is TRecord item ? new SkillElementFactory(readData(item), static () => new TElement()) : null;
}
