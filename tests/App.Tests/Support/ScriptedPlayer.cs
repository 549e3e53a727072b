using static Frameward.App.Tests.Levels.SoloTestGame;

namespace Frameward.App.Tests.Levels;

/// <summary>
/// Plays like an average person: holds or taps the attack key, presses skills a little too early, dodges some of the attacks, and drinks tea. Controls the hero only
/// with the methods that the battle screen calls. <see cref="SoloTestGame"/> responds to dialogues and other prompts.
/// </summary>
public sealed class ScriptedPlayer(int seed, bool tapsAttackKey = false)
{
    private const int DodgeSlot = 8, TeaItemId = 1, MaxTeaHpPercent = 40;

    // Distances in ten-thousandths of a metre
    private const int MaxAttackOffsetZ = 4_000, DangerDistance = 35_000;

    // Times in logic steps of 32 ms
    private const int StickInterval = 4, TapDuration = 3, TapInterval = 5, ChargeDuration = 30, DodgeDuration = 12, MaxTimeForJars = 300;

    private const int MaxEarlyPressMs = 300;

    /// <summary>Stick directions, indexed by MoveDir.</summary>
    private static readonly Vec2[] _pathDirections = [new(1, 0), new(-1, 0), new(0, 1), new(0, -1), new(1, 1), new(-1, 1), new(1, -1), new(-1, -1)];

    private readonly Random _random = new(seed);
    private readonly HashSet<int> _noticedAttacks = [];
    private readonly List<BattleUnit> _enemies = [];
    private readonly List<int> _path = [];
    private int _time, _nextDecisionAt, _dodgeEndsAt, _lastFightAt;
    private int? _dodgesAt;
    private bool _isAttackHeld;
    private Vec2 _stick;
    private (int Slot, int ReleasedAt)? _heldSkill;

    /// <summary>Updates the stick and the buttons. Call this once per logic step.</summary>
    public void Update()
    {
        _time++;
        bool canPlay = Flow == BATTLE_FLOW_TYPE.Battle && Hero.IsAlive();
        var target = canPlay ? FindTarget() : null;
        var offset = (target?.GetPosition() ?? FindExit() ?? Hero.GetPosition()) - Hero.GetPosition();
        bool isInRange = target != null && Math.Abs(offset.x) < GetAttackDistance() && Math.Abs(offset.z) < MaxAttackOffsetZ;
        PressAttackButton(isInRange);
        UpdateHeldSkill(offset);
        if (!canPlay)
            return;

        if (_time >= _dodgeEndsAt && _time % StickInterval == 0)
            _stick = !isInRange ? GetDirectionTo(offset) : Math.Sign(offset.x) == Hero.GetFaceDirection() ? Vec2.Zero : new Vec2(Math.Sign(offset.x), 0);
        Manager.ActorMove(_stick);
        NoticeAttacks();
        if (_time >= _dodgesAt)
            DodgeSideways();
        else if (_time >= _nextDecisionAt)
            DrinkTeaOrPressSkill(target, offset);
    }

    /// <summary>Returns the distance from which the player uses the basic attack.</summary>
    private static int GetAttackDistance() => Hero.GetComboSkill(0)!.GetAllSkills()[0].RealSkillConfig!.attackDistance * 3 / 4;

    private static Vec2 GetDirectDirection(FVector3 offset)
    {
        const int tolerance = 2_000;
        return new Vec2(Math.Abs(offset.x) < tolerance ? 0 : Math.Sign(offset.x), Math.Abs(offset.z) < tolerance ? 0 : Math.Sign(offset.z));
    }

    /// <summary>Returns the position of a portal, preferably to a new room. Without a portal, returns the position of a mirror that leads to the enemies.</summary>
    private static FVector3? FindExit()
    {
        var exit = Scene.GetGlobalEntityList().OfType<BattleRegion>().Where(region => region.IsExist() && GetPriority(region) > 0).MaxBy(GetPriority);
        // A portal that has opened around the hero waits until the hero moves. Walking away from the next room does not count.
        return exit?.IsInRegion(Hero.GetPosition()) == true ? Hero.GetPosition() + GetOffset(exit.GetDir()) : exit?.GetPosition();

        static FVector3 GetOffset(LevelScenePortalDirType side) => side switch
        {
            LevelScenePortalDirType.Left => new(-10_000, 0, 0),
            LevelScenePortalDirType.Right => new(10_000, 0, 0),
            LevelScenePortalDirType.Top => new(0, 0, 10_000),
            LevelScenePortalDirType.Bottom => new(0, 0, -10_000),
            _ => default,
        };

        static int GetPriority(BattleRegion region) => region.GetRegionType() switch
        {
            LevelSceneRegionConfigType.HangupPortal => 1,
            LevelSceneRegionConfigType.BattlePortal =>
                BattleMain.Instance.BattleLevel!.GetSceneByID(Scene.GetNextRoomGlobalId(region.GetDir())) is not { isEntered: true } ? 4
                    : region.GetDir() == LevelScenePortalDirType.Right ? 3 : 2,
            _ => 0,
        };
    }

    /// <summary>Returns the nearest enemy. Once the enemies are dead, returns the nearest jar, but only for some time, because it may be out of reach.</summary>
    private BattleUnit? FindTarget()
    {
        Scene.GetAllEnemy(Hero.Camp, _enemies, Hero.GetSceneTag());
        _enemies.RemoveAll(enemy => enemy is BattleActor { UnitData.Attr.HP: <= 0 }); // defeated, but still in the air
        if (_enemies.Exists(enemy => enemy is BattleActor))
        {
            _enemies.RemoveAll(enemy => enemy is not BattleActor);
            _lastFightAt = _time;
        }
        return _time > _lastFightAt + MaxTimeForJars ? null : _enemies.MinBy(enemy => enemy.GetPosition().Distance2D(Hero.GetPosition()));
    }

    /// <summary>Returns the stick direction for the way to a target, around obstacles.</summary>
    private Vec2 GetDirectionTo(FVector3 offset)
    {
        var blocks = Scene.BlockData;
        var position = Hero.GetPosition();
        return Hero.DoPathFinding(blocks.CalGridByPosition(position), blocks.CalGridByPosition(position + offset), _path) && _path.Count > 1
            ? _pathDirections[_path[0]] : GetDirectDirection(offset);
    }

    /// <summary>Presses or releases the attack button, if necessary.</summary>
    private void PressAttackButton(bool isAttacking)
    {
        bool isHeld = isAttacking && (!tapsAttackKey || _time % TapInterval < TapDuration);
        if (isHeld != _isAttackHeld)
            Manager.FreeSkill(SKILL_SLOT.Normal, !isHeld ? InputStatus.Up : tapsAttackKey ? InputStatus.Down : InputStatus.LongPress, 0);
        _isAttackHeld = isHeld;
    }

    private void PressSkill(int slot, int duration)
    {
        Manager.FreeSkill((SKILL_SLOT)slot, InputStatus.Down, 0);
        _heldSkill = (slot, _time + duration);
    }

    /// <summary>Aims the skill whose button is held, and releases the button when its time is up.</summary>
    private void UpdateHeldSkill(FVector3 offset)
    {
        if (_heldSkill is not var (slot, releasedAt))
            return;
        bool isAimed = Hero.GetComboSkill(slot)?.GetNextPhaseSkill()?.RealSkillConfig is { isJoystick: true };
        if (isAimed)
            Manager.UpdateCursorDir(slot, _time < releasedAt ? GetDirectDirection(offset) : Vec2.Zero);
        if (_time < releasedAt)
            return;
        Manager.FreeSkill((SKILL_SLOT)slot, InputStatus.Up, isAimed && offset.x < 0 ? 180 : 0);
        _heldSkill = null;
    }

    /// <summary>Decides which of the attacks nearby to dodge. The dodge follows after the player's reaction time.</summary>
    private void NoticeAttacks()
    {
        foreach (var enemy in _enemies.OfType<BattleActor>())
        {
            if (enemy.SkillController.m_CurFreeSkill is { } attack && enemy.GetPosition().Distance2D(Hero.GetPosition()) < DangerDistance
                && _noticedAttacks.Add(attack.UniHash) && _dodgesAt == null && _random.Next(4) == 0)
                _dodgesAt = _time + _random.Next(8, 14);
        }
    }

    private void DodgeSideways()
    {
        _dodgesAt = null;
        _dodgeEndsAt = _time + DodgeDuration;
        _stick = new Vec2(0, Hero.GetPosition().z > 0 ? -1 : 1);
        Manager.ActorMove(_stick);
        if (_heldSkill == null)
            PressSkill(DodgeSlot, TapDuration);
    }

    private void DrinkTeaOrPressSkill(BattleUnit? target, FVector3 offset)
    {
        _nextDecisionAt = _time + _random.Next(5, 16);
        int slot = _random.Next(1, 5);
        if (Hero.Attr.HP * 100L < Hero.Attr.GetMaxHp() * MaxTeaHpPercent && Hero.GetItem(TeaItemId)?.CanUse(out _, out _) == true)
            Manager.UseItem(TeaItemId);
        else if (target is BattleActor && _heldSkill == null && Hero.GetComboSkill(slot) is { } button
            && (!button.m_IsCoolDown || button.GetCdLeftTime() < MaxEarlyPressMs)
            && offset.magnitude2D < button.GetNextPhaseSkill()?.RealSkillConfig?.attackDistance)
            PressSkill(slot, _random.Next(3) == 0 ? ChargeDuration : TapDuration);
    }
}
