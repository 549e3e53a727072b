using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Shakes the camera. Only the local player's hero and its summons can cause low-priority shakes.</summary>
public sealed class SkillActionScreenShake : SkillAction<SkillActionScreenShakeData>
{
    private string? shakeEffectHashCode; // the key of the active shake

    public override void StartAction(int frameIndex)
    {
        if (!BattleView.IsShown || !CanBreak())
            return;
        shakeEffectHashCode = BattleCameraShakeData.CreateKey(m_Actor);
        BattleView.Camera.AddShakeData(new BattleCameraShakeData(shakeEffectHashCode, m_Actor, m_Data.priority, (ShakeType)m_Data.op,
            m_Data.duration, m_Data.strength, m_Data.vibrato, m_Data.randomness, m_Data.fadeOut, m_Data.clip));
    }

    public override void PauseAction(int frameIndex)
    {
        if (shakeEffectHashCode != null)
            BattleView.Camera.PauseShakeData(shakeEffectHashCode);
    }

    public override void ResumeAction(int frameIndex)
    {
        if (shakeEffectHashCode != null)
            BattleView.Camera.ResumeShakeData(shakeEffectHashCode);
    }

    public override void ResetState()
    {
        if (shakeEffectHashCode != null)
            BattleView.Camera.RemoveShakeData(shakeEffectHashCode);
        shakeEffectHashCode = null;
    }

    /// <summary>
    /// Returns whether the caster may shake the camera of the local player. Always returns false for summons whose master is not the local player's hero.
    /// </summary>
    private bool CanBreak()
    {
        if (m_Actor.IsMainActor())
            return true;
        if (m_Actor.Type == ENTITY_TYPE.Monster && m_Actor.HasMaster())
            return m_Actor.GetMaster() is BattleUnit master && master.IsMainActor();
        return m_Actor.Type is ENTITY_TYPE.Monster or ENTITY_TYPE.Hero
            && m_Data.priority >= DataManager.GetContainer<BattleGlobalsConfig>().Global.screenShockSynMinLv;
    }
}

public sealed class SkillActionScreenShakeData(SkillActionScreenShakeItem item) : ISkillActionData
{
    public readonly Vec2 strength = new(item.xOffset, item.yOffset);
    public readonly int vibrato = item.vibrato;
    public readonly int randomness = item.randomness;
    public readonly bool fadeOut = item.fadeOut;
    public readonly string? clip = item.clip;
    public readonly ScreenShakeType op = (ScreenShakeType)item.op;
    /// <summary>If several camera shakes are active, only the shake with the highest priority is applied.</summary>
    public readonly int priority = item.priority;

    /// <summary>The duration in seconds.</summary>
    public float duration => (float)(endFrame - startFrame) / Owner.baseData.fps;

    internal override void CollectPreloads(in PreloadCollector list) => list.Add(PRELOAD_RES_TYPE.Ani, clip, ResourceDefine.ANI_CAMERA + "/");
}

public enum ScreenShakeType
{
    /// <summary>Moves the camera by random offsets, which are calculated once when the shake starts.</summary>
    SHAKE_FRAME = 0,
    SHAKE_CLIP = 1,
}
