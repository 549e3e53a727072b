using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>
/// Plays a sound on the caster. A looping sound stops when the element ends. Other sounds continue, even if the skill is interrupted, unless stopAudio is set for
/// the skill.
/// </summary>
public sealed class SkillActionAudio : SkillAction<SkillActionAudioData>
{
    /// <summary>The audio source on the caster that plays the sound. Pausing the audio source also pauses any other sounds that it is playing.</summary>
    private AudioSource? m_PlayingAudio;
    private SceneObject? _loopingSoundObject; // plays the looping sound, so that the sound can end without stopping the caster's other sounds
    private bool m_IsPitchWith; // whether the pitch follows the playback speed of the skill

    public override bool ShouldEndBeforeLoopRestart => m_Data.isLoop;

    public override void StartAction(int frameIndex)
    {
        if (!BattleView.IsShown || !BattleManager.Instance.IsAudioOpen)
            return;
        if (DataManager.GetContainer<AudiosConfig>().GetData(m_Data.audioId) is not { paths: [_, ..] paths } row)
        {
            GameLog.LogWarning($"Audio ID {m_Data.audioId}is not found");
            return;
        }
        bool isRandom = row.isRandom == 1;
        int chosen = isRandom ? NonDeterministicRandom.Int(0, paths.Length) : 0;
        m_IsPitchWith = isRandom && row.isChangePlayRates?.ElementAtOrDefault(chosen) == 1;
        if (m_Data.isLoop)
            _loopingSoundObject = new SceneObject("LoopingSound", m_Actor.Avatar.m_RootTransform);
        m_PlayingAudio = m_Actor.PlayAudio(paths[chosen], _loopingSoundObject ?? m_Actor.Avatar.GetAudioTrans(m_IsPitchWith), m_Data.isLoop);
    }

    public override void DoAction(int frameIndex)
    {
        if (m_IsPitchWith)
            m_PlayingAudio?.Pitch = m_PlaySpeed;
    }

    public override void PauseAction(int frameIndex)
    {
        if (m_Data.isEffectByBreak)
            m_PlayingAudio?.Pause();
    }

    public override void ResumeAction(int frameIndex)
    {
        if (m_Data.isEffectByBreak)
            m_PlayingAudio?.Resume();
    }

    public override void ResetState()
    {
        m_PlayingAudio?.Pitch = 1;
        m_PlayingAudio = null;
        m_IsPitchWith = false;
        _loopingSoundObject?.Destroy();
        _loopingSoundObject = null;
    }
}

public sealed class SkillActionAudioData(SkillActionAudioItem item) : ISkillActionData
{
    public readonly int audioId = item.audioID;
    /// <summary>Whether to repeat the sound until the element ends.</summary>
    public readonly bool isLoop = item.isLoop;
    public readonly bool isEffectByBreak = item.isEffectByBreak;

    internal override void CollectPreloads(in PreloadCollector list)
    {
        foreach (string path in audioId == 0 ? [] : DataManager.GetContainer<AudiosConfig>().GetData(audioId)?.paths ?? [])
            list.Add(PRELOAD_RES_TYPE.Audio, path);
    }
}
