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

/// <summary>Base class of actors, destructible objects and regions.</summary>
public abstract partial class BattleUnit : BattleEntity
{
    protected bool m_IsPauseFrame;
    protected int m_PauseFrameTime;

    /// <summary>Unused. Whether the timer started by Pause is running.</summary>
    private bool m_IsPause;
    /// <summary>Unused. The remaining time in ms of the timer started by Pause.</summary>
    private int m_PausedTime;
    private int m_AliveTime;
    private bool m_CanAction = true;

    protected BattleUnit()
    {
        // Initialise the fields of the unit before its components are created, because the components may read them.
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

    /// <summary>Configuration and attributes of the unit. Null for regions and destructible objects.</summary>
    public BattleUnitData UnitData { get; set; } = null!;

    /// <summary>
    /// Tracks what the unit is currently allowed to do, such as move or attack, and its status flags. For the unit's current action, see
    /// BattleActor.ActionStateController.
    /// </summary>
    public UnitStateControl StateController { get; }
    /// <summary>Moves or scales the unit over time, for example during a dash.</summary>
    public MotionControl MotionController { get; }
    public PandoraControl PandoraController { get; }
    /// <summary>Stores the unit's runes: short-lived charges that battle scripts consume.</summary>
    public RuneControl RuneControl { get; }
    /// <summary>Overrides the models and hit effects of the unit's projectiles, but not their trajectories.</summary>
    public TrajectoryChangeControl TrajectoryChangeControl { get; }
    public UnitEventDispatcher EventDispatcher { get; }
    public TimerControl TimerController { get; }

    /// <summary>Plays the unit's animations. Null until the unit has finished spawning.</summary>
    public AnimationControl? AniController { get; private set; }

    public UnitAvatar Avatar { get; set; }
    public UnitHudManager HudManager { get; }

    /// <summary>Time in ms that the unit has been alive, excluding hitstop.</summary>
    public int AliveTime => m_AliveTime;

    /// <summary>Returns whether the unit executes player commands. Some battle modes disable this for waiting heroes.</summary>
    public bool CanAction() => m_CanAction;

    public void SetCanAction(bool canAction) => m_CanAction = canAction;

    public virtual void SetScene(BattleScene scene) => CurScene = scene;

    public virtual int GetLevel() => 0;
    public virtual bool IsMainActor() => false;
    public virtual bool IsAngrying() => UnitData?.Attr is { IsAngrying: true };

    /// <summary>Handles a battle-wide event (see LOGICEVENT_TYPE), such as the death of any unit.</summary>
    public virtual void OnReceiveLogicEvent(int eventType, ReadOnlySpan<EventArg> args)
    {
    }

    /// <summary>
    /// Called when UnitStateControl.SetAbilityEnable enables or disables an ability, such as moving. Not called when SetDisableAbility blocks or unblocks an
    /// ability.
    /// </summary>
    public virtual void OnAbilityChange(UNIT_ABILITY_TYPE ability, bool isEnable)
    {
    }

    /// <summary>Resets the unit to its initial values. Called by the constructor before the unit's controllers (skills, buffs and so on) are created.</summary>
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

    /// <summary>Runs one logic step.</summary>
    /// <remarks>Returns false if the unit is dead or in hitstop.</remarks>
    public virtual bool UpdateLogic(int delta)
    {
        m_LastFramePosition = m_Position;
        if (m_IsPauseFrame)
            return false;

        TimerController.UpdateLogic(delta);
        UpdatePosition(delta);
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

    /// <summary>Counts down the hitstop after all units have been updated. Returns false if the unit is dead or was in hitstop.</summary>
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

    /// <summary>Unused. Starts the pause timer, but does not actually pause the unit.</summary>
    public virtual void Pause(int time)
    {
        m_IsPause = true;
        m_PausedTime = time;
    }

    /// <summary>Unused. Stops the timer started by Pause.</summary>
    public virtual void Resume() => m_IsPause = false;

    /// <summary>Unused. Counts down the timer started by Pause, and returns whether it was running.</summary>
    public virtual bool UpdatePause(int delta)
    {
        if (!m_IsPause)
            return false;
        m_PausedTime -= delta;
        if (m_PausedTime < 1)
            m_IsPause = false;
        return true;
    }

    /// <summary>Updates the unit's visuals once per frame. lerpValue is the elapsed fraction of the current logic step.</summary>
    public virtual void UpdateGraphic(int delta, float lerpValue)
    {
        if (_modelFallTime < ModelFallMs)
            _modelFallTime += delta;
        UpdatePositionGraphic(lerpValue);
        Avatar.UpdateGraphic(delta);
        HudManager.UpdateGraphic(delta);
    }

    /// <summary>Marks the unit for removal. The scene removes it at the end of its update.</summary>
    public void ReadyRemove() => m_LifeState = UNIT_LIFE_STATE.CanRemove;

    /// <summary>Unused. The scene calls Dispose directly.</summary>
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
