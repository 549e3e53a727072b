namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Plays a sound.</summary>
public sealed class SkillActionAudioItem() : ISkillActionElement(SkillActionElementType.Audio, "0")
{
    public int audioID; // AudioConfig
    public bool isLoop;
    public bool isEffectByBreak; // rests while the element rests
}
