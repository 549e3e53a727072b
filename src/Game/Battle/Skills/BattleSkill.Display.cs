using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Audio;

namespace Frameward.Game.Battle.Skills;

// Sounds and full-screen effects of a cast. They do not affect the simulation.
public partial class BattleSkill
{
    /// <summary>Releases the lock on full-screen effects if this cast holds the lock, so that other casts can show full-screen effects again.</summary>
    internal void ReleaseFullScreenEffectLock()
    {
        if (m_Owner.Type != ENTITY_TYPE.Hero)
            return;
        var scene = m_Owner.CurScene;
        if (scene.IsFreeingAwakeTwo && scene.CurrFreeSkillHashCode == m_HashCode)
        {
            scene.IsFreeingAwakeTwo = false;
            if (m_Owner.IsMainActor())
                scene.IsSelfFreeingAwakeTwo = false;
        }
        scene.ListFreeingLogHashCose.Remove(m_HashCode);
    }

    /// <summary>Stops the sound playing on the owner's root object. Does not stop sounds with variable pitch, because they play on a separate object.</summary>
    private void StopOwnerSounds()
    {
        if (!BattleView.IsShown)
            return;
        AudioManager.Instance.Stop3DSound(m_Owner.Avatar.m_RootTransform);
        AudioManager.Instance.Stop3DSound(m_Owner.Avatar.GetAudioTrans(false));
    }
}
