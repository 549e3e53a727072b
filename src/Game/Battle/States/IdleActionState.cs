using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config.Tables.Progression;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.States;

/// <summary>State of an idle actor. This is the default state.</summary>
public sealed class IdleActionState() : ActorActionState(ACTION_STATE.Idle)
{
    private const string OutfitAnimationTimerName = "LoopIdleBattleFashion";

    /// <summary>Whether the actor still has to turn around after its last skill.</summary>
    private bool isChangeDirection;
    private int runTime;
    private int skillVeerTime;
    private int battleFashionTime;
    private SceneObject?[]? battleFashionEffs;
    private LogicEventHandler? _onHitGround;
    private TimerDelegate? _onOutfitAnimationTimer;
    private Action? _playIdle;
    /// <summary>Restarts the visual effects of an awakened pet each time its idle animation ends.</summary>
    private Action? _onPetIdleEnd;

    /// <summary>Unused. ActionStateControl has a separate rule for re-entering the idle state.</summary>
    public override bool CanRepeated() => true;

    /// <param name="data">The animation state to play. The default is "action_idle".</param>
    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        runTime = skillVeerTime = battleFashionTime = 0;
        if (Owner.IsDead())
            return;

        ResetAirborneState();
        if (TryEnterStunOrAirState(fromState, data))
            return;

        PlayState(data.Length > 0 && data[0].As<string>() is { Length: > 0 } stateName ? stateName : "action_idle");
        if (fromState == ACTION_STATE.Skill && m_Control.GetActionState(ACTION_STATE.Skill) is SkillActionState skill)
        {
            isChangeDirection = skill.IsChangeDirection;
            if (isChangeDirection)
                skillVeerTime = skill.DirectionWaitTime;
        }
        if (Owner is BattleHero hero)
        {
            if (fromState == ACTION_STATE.Lying)
                StopMovingAndUpdateJoystick(hero);
            InitBattleFashionEff(hero);
        }
        else
        {
            LieDownIfPlayingDead();
        }
    }

    public override void OnUpdate(int delta)
    {
        if (LieDownIfPlayingDead())
            return;
        runTime += delta;
        if (!isChangeDirection || skillVeerTime >= runTime)
            return;
        isChangeDirection = false;
        Owner.ChangeFaceDirection();
    }

    /// <summary>Restarts the idle animation after the actor's clips have been replaced.</summary>
    public void PlayIdleAni()
    {
        if (Ani.CurStateAniName == "action_idle")
            PlayState("action_idle");
    }

    /// <summary>Spawns the idle effects of a cosmetic set, and starts a timer that plays them repeatedly.</summary>
    public void InitBattleFashionEff(BattleHero hero)
    {
        if (!hero.IsCheckedBattleFashion || hero.PlayerData is not { IsShowBattleFashionIdolum: true } player)
            return;
        battleFashionTime = player.BattleFashionRecyleTime;
        if (battleFashionTime < 1)
            return;
        if (battleFashionEffs == null && player.BattleFashionEffs is { Length: > 0 } effects)
            SpawnOutfitEffects(effects);
        if (hero.TimerController.GetTimer(OutfitAnimationTimerName) is { } timer)
            timer.ResetTime(battleFashionTime);
        else
            hero.TimerController.AddLoopTimer(OutfitAnimationTimerName, battleFashionTime, _onOutfitAnimationTimer ??= OnOutfitAnimationTimer);
    }

    public void PlayBattleFashion()
    {
        if ((Owner as BattleHero)?.PlayerData is not { BattleFashionAni: { Length: > 0 } clip } player)
            return;
        string folder = player.BattleFashionAniType != FashionShapeAnimePathType.HeroPath ? player.BattleFashionAnimePath ?? "" : Owner.GetBaseAnimClipPath();
        Ani.PlayAnim("action_idle", ClipPaths.GetPath(folder, clip), _playIdle ??= () => Ani.PlayAnim("action_idle"));
    }

    public void PlayBattleFashionEff()
    {
        foreach (var effect in battleFashionEffs ?? [])
        {
            if (!effect.Exists())
                continue;
            effect!.Active = false;
            effect.Active = true;
        }
    }

    private void ResetAirborneState()
    {
        Owner.StateController.SetState(UNIT_S_STATE.FloatUp | UNIT_S_STATE.Jump | UNIT_S_STATE.StandUp, true);
        Owner.IsHitGround = false;
        Owner.ClearMoveSpeed();
        Owner.StopRepeatAddGravityRate();
        Owner.SetGraviteRate(true);
        if (Owner.IsFloating)
            Owner.ResetFloating(false);
    }

    // Enters the stun state if the actor is stunned, or the air state if the actor is airborne after a skill. Returns whether the state was changed.
    private bool TryEnterStunOrAirState(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        if (Owner.StateController.CanStun() && Owner.BuffController.HasStunBuff())
        {
            m_Control.EnterState(ACTION_STATE.Stun, data, true);
            return true;
        }
        if (!Owner.IsAboveBirthY())
            return false;
        if (fromState != ACTION_STATE.Skill)
        {
            Owner.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHitGround, _onHitGround ??= OnHitGround);
            return false;
        }
        m_Control.EnterState(ACTION_STATE.Air, data, true);
        return true;
    }

    private bool LieDownIfPlayingDead()
    {
        if (Owner is not BattleMonster { IsFakeDead: true })
            return false;
        m_Control.EnterState(ACTION_STATE.Lying, [(int)LyingStateParam.GoToLyingPhase, (int)LyingStatus.FakeDead], true);
        return true;
    }

    private void OnHitGround(int type, ReadOnlySpan<EventArg> args)
    {
        Ani.PlayAnim("action_idle");
        Owner.EventDispatcher.RemoveListener(BATTLE_UNIT_EVENT.OnHitGround, _onHitGround!);
    }

    /// <summary>Plays an animation. Pets only play the idle animation. Each time it ends, their visual effects restart.</summary>
    private void PlayState(string name)
    {
        if (Owner is not BattlePet pet)
            Ani.PlayAnim(name);
        else if (name == "action_idle")
            Ani.PlayAnim(name, _onPetIdleEnd ??= pet.ReplayIdleState);
    }

    private static void StopMovingAndUpdateJoystick(BattleHero hero)
    {
        hero.StopMove();
        if (hero.IsMainActor())
            GameLuaBridge.SendLuaLogicEvent(ViewEvents.UpdateJoystickMovePos);
    }

    private void SpawnOutfitEffects(int[] effects)
    {
        battleFashionEffs = new SceneObject?[effects.Length];
        for (int i = 0; i < effects.Length; i++)
            battleFashionEffs[i] = BattleHelper.AddEffectIdToGameObject(Owner.Avatar.m_RootTransform, effects[i]);
    }

    private void OnOutfitAnimationTimer(ReadOnlySpan<EventArg> args)
    {
        if (m_Control.GetCurState() == this)
        {
            if (Owner is BattleHero { PlayerData.BattleFashionEffs.Length: > 0 })
                PlayBattleFashion();
            PlayBattleFashionEff();
            return;
        }
        foreach (var effect in battleFashionEffs ?? [])
            if (effect.Exists())
                effect!.Active = false;
    }
}
