using Newtonsoft.Json.Linq;

namespace Frameward.Game.SkillFiles;

/// <summary>Chooses the record class of an element by its "type", which may be a number or a name.</summary>
public sealed class SkillActionJsonConverter : JsonConverterTemplate<ISkillActionElement>
{
    protected override ISkillActionElement Create(Type objectType, JObject json) => Kind(json) switch
    {
        SkillActionElementType.Animation => new SkillActionAnimationItem(),
        SkillActionElementType.Effect => new SkillActionEffectItem(),
        SkillActionElementType.Audio => new SkillActionAudioItem(),
        SkillActionElementType.AttackBox => new SkillActionAttackBoxItem(),
        SkillActionElementType.HurtBox => new SkillActionHurtBoxItem(),
        SkillActionElementType.Trajectory => new SkillActionTrajectoryItem(),
        SkillActionElementType.ScreenShake => new SkillActionScreenShakeItem(),
        SkillActionElementType.Buff => new SkillActionBuffItem(),
        SkillActionElementType.FrameGrab => new SkillActionFrameGrabItem(),
        SkillActionElementType.Combo => new SkillActionComboItem(),
        SkillActionElementType.PropModify => new SkillActionPropModifyItem(),
        SkillActionElementType.FrameBreak => new SkillActionFrameBreakItem(),
        SkillActionElementType.Summon => new SkillActionSummonItem(),
        SkillActionElementType.AvatarChange => new SkillActionAvatarItem(),
        SkillActionElementType.Adsorb => new SkillActionAdsorbItem(),
        SkillActionElementType.ScreenEffect => new SkillActionScreenEffectItem(),
        SkillActionElementType.Joystick => new SkillActionJoystickItem(),
        SkillActionElementType.ShowHide => new SkillActionShowHideItem(),
        SkillActionElementType.SkillImgAnimation => new SkillActionImgAniItem(),
        SkillActionElementType.Warn => new SkillActionWarnItem(),
        SkillActionElementType.DirJoystick => new SkillActionDirJoystickItem(),
        SkillActionElementType.AvatarScale => new SkillActionAvatarScaleItem(),
        SkillActionElementType.ShaderEffect => new SkillActionShaderEffectItem(),
        SkillActionElementType.BreakHurt => new SkillActionBreakHurtItem(),
        SkillActionElementType.BreakFreer => new SkillActionBreakFreerItem(),
        SkillActionElementType.Pandora => new SkillActionPandoraItem(),
        SkillActionElementType.ChangeDir => new SkillActionChangeDirItem(),
        SkillActionElementType.Animation2D => new SkillActionAnimation2DItem(),
        SkillActionElementType.Track => new SkillActionTrackItem(),
        SkillActionElementType.UIAlpha => new SkillActionUIAlphaItem(),
        SkillActionElementType.Counter => new SkillCounterItem(),
        SkillActionElementType.HaloBox => new SkillHaloBoxItem(),
        _ => new SkillActionElementItem(),
    };

    private static SkillActionElementType Kind(JObject json)
    {
        string? text = json.GetValue("type", StringComparison.OrdinalIgnoreCase)?.ToString();
        return Enum.TryParse(text, true, out SkillActionElementType kind) ? kind
            : throw new JsonSerializationException($"There is no element of the type \"{text}\"");
    }
}
