using Frameward.Game.Battle.View;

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

    /// <summary>Stops all sounds that play on the owner, including those with variable pitch, which play on a separate object.</summary>
    private void StopOwnerSounds()
    {
        if (!BattleView.IsShown)
            return;
        var sources = new List<AudioSource>();
        m_Owner.Avatar.m_RootTransform?.GetAll(sources, includeChildren: true);
        foreach (var source in sources)
            source.Stop();
    }
}
