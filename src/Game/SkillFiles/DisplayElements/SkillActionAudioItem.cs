using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Plays a sound.</summary>
public sealed class SkillActionAudioItem() : ISkillActionElement(SkillActionElementType.Audio, "0")
{
    [RequiredValue, RefersTo(typeof(AudioConfig))] public int audioID;
    public bool isLoop;
    public bool isEffectByBreak; // pauses together with the element
}
