using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Audio;

namespace Frameward.Game.Battle.Skills;

// The sounds of a cast, and its turn among the awakenings that fill the screen. Nothing in the simulation looks at either.
public partial class BattleSkill
{
    /// <summary>Gives back the screen that a painting of this cast has claimed.</summary>
    internal void ReleaseAwakeningScreen()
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

    private void StopCastSounds()
    {
        if (!BattleView.IsShown)
            return;
        AudioManager.Instance.Stop3DSound(m_Owner.Avatar.m_RootTransform);
        AudioManager.Instance.Stop3DSound(m_Owner.Avatar.GetAudioTrans(false));
    }
}
