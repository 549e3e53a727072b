using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Scripts;
using Frameward.Game.Battle.Skills.Projectiles;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.States.Motions;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Config;

namespace Frameward.Game.Battle.Units;

/// <summary>An entity that moves under the battle's physics and can be hit: actors, destructibles and regions.</summary>
public abstract partial class BattleUnit : BattleEntity
{
    protected bool m_IsPauseFrame;
    protected int m_PauseFrameTime;

    private bool m_IsPause;
    private int m_PausedTime;
    private int m_AliveTime;
    private bool m_CanAction = true;

    protected BattleUnit()
    {
        // The most derived Init runs first: the controls below may look at what it sets.
        Init();

        Avatar = new UnitAvatar(this);
        StateController = new UnitStateControl(this);
        MotionController = new MotionControl(this);
        PandoraController = new PandoraControl(this);
        RuneControl = new RuneControl(this);
        TrajectoryChangeControl = new TrajectoryChangeControl(this);
        EventDispatcher = new UnitEventDispatcher();
        TimerController = new TimerControl();
        HudManager = new UnitHudManager(this);
        BattleUnitSceneTagData = new BattleUnitSceneTag(this, LayerSceneTag.Layer0);
    }

    public BattleScene CurScene { get; private set; } = null!;

    /// <summary>Who the unit is and its attributes; every unit but a region has it from its creation on.</summary>
    public BattleUnitData UnitData { get; set; } = null!;

    public UnitStateControl StateController { get; }
    public MotionControl MotionController { get; }
    public PandoraControl PandoraController { get; }
    public RuneControl RuneControl { get; }
    public TrajectoryChangeControl TrajectoryChangeControl { get; }
    public UnitEventDispatcher EventDispatcher { get; }
    public TimerControl TimerController { get; }

    /// <summary>Null until the creation has finished, which a birth effect can delay.</summary>
    public AnimationControl? AniController { get; private set; }

    public UnitAvatar Avatar { get; set; }
    public UnitHudManager HudManager { get; }

    /// <summary>Logic time that the unit has been updated while alive, in ms.</summary>
    public int AliveTime => m_AliveTime;

    /// <summary>False while a battle mode keeps its heroes waiting: they ignore their players' commands.</summary>
    public bool CanAction() => m_CanAction;

    public void SetCanAction(bool canAction) => m_CanAction = canAction;

    public virtual void SetScene(BattleScene scene) => CurScene = scene;

    public virtual int GetLevel() => 0;
    public virtual bool IsMainActor() => false;
    public virtual bool IsAngrying() => UnitData?.Attr is { IsAngrying: true };

    public virtual void OnReceiveLogicEvent(int eventType, ReadOnlySpan<EventArg> args)
    {
    }

    public virtual void OnAbilityChange(UNIT_ABILITY_TYPE ability, bool isEnable)
    {
    }

    /// <summary>Puts the unit back to its first state. Runs while the unit is being built, before it has any control.</summary>
    public virtual void Init()
    {
        SetUseLifetime(false);
        BirthPastTime = 0;
        m_LifeState = UNIT_LIFE_STATE.None;
        m_Position = FVector3.zero;
        m_Scale = FVector3.one;
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        InitMovement(global);
        m_FlashDuration = global.flashTime;
        deathProtectionData.Clear();
        activeDeathProtection = 0;
    }

    public virtual void OnCreateFinished()
    {
        AniController = new AnimationControl(this);
        m_LifeState = UNIT_LIFE_STATE.Alive;
        m_IsReadyDead = false;
        CanLockHp = false;
        StateController.SetState(UNIT_S_STATE.Bounce, true);
        AddShadow();
        InitHud();
    }

    public override void Step(int delta) => UpdateLogic(delta);

    /// <summary>One logic step; false when the unit takes no further part in it.</summary>
    /// <remarks>A dead unit still runs its timers, falls and is animated; one in hit stop does nothing at all.</remarks>
    public virtual bool UpdateLogic(int delta)
    {
        m_LastFramePosition = m_Position;
        if (m_IsPauseFrame)
            return false;

        TimerController.UpdateLogic(delta);
        UpdatePosition(delta);
        UpdateItem(delta);
        AniController?.Update(delta);
        if (!IsAlive())
            return false;

        if (!m_IsReadyDead)
        {
            MotionController.Update(delta);
            TrackLogic?.UpdateLogic(delta);
            PandoraController.UpdateLogic(delta);
            RuneControl.UpdateLogic(delta);
            UpdateMoveCmd(false);
            UpdateRecover(delta);
        }
        m_AliveTime += delta;
        return true;
    }

    public virtual void UpdateItem(int delta)
    {
    }

    public virtual void UpdateSkill(int delta)
    {
    }

    /// <summary>Counts the unit's hit stop down, after all units of the step have been updated.</summary>
    public virtual bool PostUpdate(int delta)
    {
        if (!m_IsPauseFrame)
            return IsAlive();

        m_PauseFrameTime = IsAlive() ? m_PauseFrameTime - delta : 0;
        if (m_PauseFrameTime < 1)
            ResumeFrame();
        return false;
    }

    public virtual void PauseFrame(int frame)
    {
    }

    public virtual void ResumeFrame()
    {
    }

    public virtual void Pause(int time)
    {
        m_IsPause = true;
        m_PausedTime = time;
    }

    public virtual void Resume() => m_IsPause = false;

    public virtual bool UpdatePause(int delta)
    {
        if (!m_IsPause)
            return false;
        m_PausedTime -= delta;
        if (m_PausedTime < 1)
            m_IsPause = false;
        return true;
    }

    /// <summary>One frame of the display; lerpValue is the share of the current logic step that has passed.</summary>
    public virtual void UpdateGraphic(int delta, float lerpValue)
    {
        UpdatePositionGraphic(lerpValue);
        Avatar.UpdateGraphic(delta);
        HudManager.UpdateGraphic(delta);
    }

    /// <summary>Lets the scene take the unit away after its update.</summary>
    public void ReadyRemove() => m_LifeState = UNIT_LIFE_STATE.CanRemove;

    public void Remove() => Dispose();

    public override void Dispose()
    {
        m_LifeState = UNIT_LIFE_STATE.Removed;
        Avatar.Dispose();
        MotionController.Dispose();
        PandoraController.Dispose();
        EventDispatcher.Dispose();
        TimerController.Dispose();
        RuneControl.Dispose();
        TrajectoryChangeControl.Dispose();
        HatredsDictionary.Clear();
        attackers.Clear();
        AniController?.Dispose();
        StateController.Dispose();
        deathProtectionData.Clear();
        activeDeathProtection = 0;
        ClearTrack();
        HudManager.Dispose();
        DestroyShadow();
        base.Dispose();
    }
}
