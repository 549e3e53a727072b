using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Audio;

namespace Frameward.Game.Battle.Skills;

// The sounds of a cast, and its turn among the awakenings that fill the screen. Nothing in the simulation looks at either.
public partial class BattleSkill
{
    private bool IsAwakeningShown => m_Owner.CurScene is { IsFreeingAwakeTwo: true } scene && scene.CurrFreeSkillHashCode == m_HashCode;

    private void BeginAwakening()
    {
        if (m_Owner.Type != ENTITY_TYPE.Hero || RealSkillConfig is not { isSkillWake2: true } || BattleHelper.IsWatchCatchingUp())
            return;
        var scene = m_Owner.CurScene;
        bool isItsTurn = !scene.IsFreeingAwakeTwo || m_Owner.IsMainActor() && !scene.IsSelfFreeingAwakeTwo;
        if (!isItsTurn || !BattleQualitySetting.ShowAwake2Animation2d(m_Owner))
            return;
        scene.CurrFreeSkillHashCode = m_HashCode;
        if (m_Owner.IsMainActor())
            BattleView.Camera.SetAwakeTwoLayer();
    }

    private void LeaveAwakeningLayer()
    {
        if (m_Owner.IsMainActor() && IsAwakeningShown)
            BattleView.Camera.ResetAwakeTwoLayer();
    }

    private void EndAwakening()
    {
        if (m_Owner.Type != ENTITY_TYPE.Hero)
            return;
        var scene = m_Owner.CurScene;
        if (IsAwakeningShown)
        {
            scene.IsFreeingAwakeTwo = false;
            if (m_Owner.IsMainActor())
                scene.IsSelfFreeingAwakeTwo = false;
        }
        scene.ListFreeingLogHashCose.Remove(m_HashCode);
    }

    private void StopSounds()
    {
        if (!BattleView.IsShown)
            return;
        AudioManager.Instance.Stop3DSound(m_Owner.Avatar.m_RootTransform);
        AudioManager.Instance.Stop3DSound(m_Owner.Avatar.GetAudioTrans(false));
    }
}
