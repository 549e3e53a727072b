using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.States;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units.Heroes;

public partial class BattleHero
{
    /// <summary>
    /// Buffers the skill buttons that the local player has pressed. Sends each press as soon as the hero can use it, or discards it if this takes too long.
    /// </summary>
    /// <remarks>
    /// The simulation ignores presses that arrive too early. This class only reads the state of the simulation. It must not run scripts, because they have to run
    /// on all clients.
    /// </remarks>
    private sealed class SkillPressBuffer(BattleHero hero)
    {
        /// <summary>How long a press is buffered if its button is not held, in ms.</summary>
        private const int MaxWaitMs = 400;

        /// <summary>How long a skill waits for a direction that is pressed right after its button, in ms.</summary>
        private const int DirectionDelayMs = FrameSyncMgr.LogicFrameMs;

        /// <summary>The minimum time before a press that had no effect is repeated, in ms.</summary>
        private const int RepeatMs = 150;

        private Press? _attack;

        /// <summary>The press of any other skill button. A later press replaces it.</summary>
        private Press? _skill;

        private Press? _lastSentAttack, _lastSentSkill;

        private bool _isAttackRepeated;
        private Vec2 _lastDirection;
        private int _msSinceLastDirection, _msSinceLastPress;

        private SkillControl Control => hero.SkillController;

        public void Add(BattleComboSkill slot, int angle)
        {
            if (slot.SlotId == (int)SKILL_SLOT.Normal)
            {
                _attack = new Press(slot) { Angle = angle, Direction = _lastDirection };
                return;
            }
            // A skill on cooldown must not replace one that is about to be cast.
            if (_skill is { Slot.m_IsCoolDown: false } && slot.m_IsCoolDown && GetReadySkill(slot) == null)
                return;
            // If the same button is pressed repeatedly, its skill must not wait for a direction each time. The skill of another button does not wait any longer.
            bool isRepeated = _skill?.Slot == slot;
            if (_skill != null && !isRepeated)
                UpdateSkill(_skill, isDirectionFinal: true);
            _skill = new Press(slot) { Angle = angle, AgeMs = isRepeated ? Math.Min(_skill!.AgeMs, DirectionDelayMs) : 0 };
        }

        /// <summary>Repeats the attack until its button is released.</summary>
        public void RepeatAttack() => _isAttackRepeated = true;

        /// <summary>Records that a button was released. Returns false if its press has not been sent yet. The release is then sent together with the press.</summary>
        public bool Release(int slotId, int angle)
        {
            var press = _skill?.Slot.SlotId == slotId ? _skill : _attack?.Slot.SlotId == slotId ? _attack : null;
            press?.ReleaseAngle = angle;
            _isAttackRepeated &= slotId != (int)SKILL_SLOT.Normal;
            return press is not { WasSent: false };
        }

        /// <summary>Discards all presses, including presses that were sent but may have been lost.</summary>
        public void Clear() => _attack = _skill = _lastSentAttack = _lastSentSkill = null;

        /// <summary>Sends the presses that have an effect in the next logic step. Called before each logic step.</summary>
        public void Update()
        {
            UpdateDirections();
            if (_skill != null && !UpdateSkill(_skill, isDirectionFinal: _skill.AgeMs >= DirectionDelayMs))
                _skill = null;

            _msSinceLastPress += FrameSyncMgr.LogicFrameMs;
            if (_attack == null && _isAttackRepeated && _msSinceLastPress >= RepeatMs && hero.GetComboSkill((int)SKILL_SLOT.Normal) is { } slot)
                _attack = new Press(slot) { Direction = _lastDirection, IsRepeated = true, WasSent = true };
            if (_attack == null)
                return;
            if (_lastSentAttack != null && _lastSentAttack != _attack)
            {
                // If the player taps the button twice, the second attack must wait until the first one has started.
                _attack.PreviousCast = _attack.CurrentCast;
                if (IsOnItsWay(_lastSentAttack) && !IsPetrified)
                    return;
                _lastSentAttack = null;
            }
            // An attack must not interrupt a skill that the hero is preparing, or replace a skill that is about to be cast.
            if (!Update(_attack, canSend: !Control.IsPlayerPreparingSkill && _skill is not { Slot.m_IsCoolDown: false }))
                _attack = null;
        }

        /// <summary>
        /// Updates the directions of the presses. A skill uses the first direction that is held after its button was pressed. An attack uses the latest one, so that
        /// the player can turn during the previous attack.
        /// </summary>
        private void UpdateDirections()
        {
            var stick = hero.EffectiveStickDirection;
            _msSinceLastDirection = stick == Vec2.Zero ? _msSinceLastDirection + FrameSyncMgr.LogicFrameMs : 0;
            if (stick != Vec2.Zero || _msSinceLastDirection > MaxWaitMs)
                _lastDirection = stick;
            if (stick == Vec2.Zero)
                return;
            _attack?.Direction = stick;
            if (_skill != null && (_skill.Direction == Vec2.Zero || _skill.AgeMs <= DirectionDelayMs))
                _skill.Direction = stick;
        }

        private bool UpdateSkill(Press press, bool isDirectionFinal) => IsWaitingForAimedSkill(press.Slot) || Update(press, canSend: isDirectionFinal);

        /// <summary>Sends the press if it has an effect now. Returns false if it has been used or must be discarded.</summary>
        private bool Update(Press press, bool canSend)
        {
            var slot = press.Slot;
            bool isOver = press.IsRepeated ? !_isAttackRepeated : press.AgeMs > MaxWaitMs && !hero._pressedSkillSlots.Contains(slot.SlotId);
            if (isOver || press.CurrentCast != press.PreviousCast)
                return false;
            bool isOnItsWay = IsOnItsWay(press);
            if (!isOnItsWay)
                press.AgeMs += FrameSyncMgr.LogicFrameMs; // a slow connection does not shorten the time
            var skill = GetReadySkill(slot);
            bool canCast = skill != null && hero.IsFreeToCast(skill);
            bool isDisabled = skill is { IsQteSkill: true, IsQteEnableFree: false }; // a script may enable a follow-up skill when its button is pressed
            bool wasReady = press.IsReady;
            press.IsReady = canCast && !isDisabled && !slot.m_IsCoolDown;
            if (!FrameSyncMgr.Instance.CanAcceptCommands || isOnItsWay || press.Command != null && Control.IsPressBuffered(slot))
                return true;
            if (press.Command != null && wasReady && press.IsReady)
                return false; // the simulation has rejected the skill, for example because the hero cannot pay its cost
            press.Command = null;
            if (IsUsedWithoutCast(slot))
            {
                Send(press);
                return false;
            }
            if (canSend && (canCast || skill != null && IsAboutToBeFree()) && !(isDisabled && _msSinceLastPress < RepeatMs))
                Send(press);
            return true;
        }

        private void Send(Press press)
        {
            int slotId = press.Slot.SlotId;
            hero.SendDirectionForCast(press.Direction);
            press.Command = hero.SendFreeSkillCommand(slotId, FREE_SKILL_ACTION.Press, press.Angle);
            press.WasSent = true;
            if (press.ReleaseAngle is { } angle)
                hero.SendFreeSkillCommand(slotId, FREE_SKILL_ACTION.Up, angle);
            _msSinceLastPress = 0;
            if (press == _skill)
                _lastSentSkill = press;
            else
                _lastSentAttack = press;
        }

        /// <summary>Returns whether the press has been sent, but the simulation has not executed it yet.</summary>
        private static bool IsOnItsWay(Press? press) => press?.Command is { } command && !FrameSyncMgr.Instance.HasExecuted(command);

        private bool IsPetrified => hero.BuffController.HasBuff((int)BUFF_TYPE.Stone);

        /// <summary>Returns whether the player is aiming another skill, or is about to do so, and the slot's skill is not meant to interrupt it.</summary>
        private bool IsWaitingForAimedSkill(BattleComboSkill slot)
        {
            var aimedSkill = IsOnItsWay(_lastSentSkill) ? _lastSentSkill!.Slot.GetNextPhaseSkill()
                : Control is { IsPlayerPreparingSkill: true, Step: SKILL_STEP.Sing } ? Control.m_CurFreeSkill : null;
            return aimedSkill != null && aimedSkill.IsJoystickSkill() && aimedSkill.IsNeedSingSkill() && aimedSkill.m_ComboSkill != slot
                && slot.GetNextPhaseSkill()?.CanInterruptSkill(aimedSkill.RealSkillId) != true;
        }

        /// <summary>Returns whether the hero will be able to cast another skill when a command that is sent now arrives.</summary>
        private bool IsAboutToBeFree()
        {
            int stunTime = Math.Max(hero.BuffController.GetMaxTimeLeft(BuffTraits.InterruptsSkill), hero.ActionStateController.GetCurState() switch
            {
                HurtActionState hurt => hurt.HitStunTimeLeft,
                LyingActionState lying => lying.StandUpTimeLeft,
                _ => 0,
            });
            if (stunTime > 0)
                return IsOverOnArrival(stunTime);
            if (!hero.HasFreeSkillAbility() || Control.GetMsUntilNextSkill() is not (> 0 and var time))
                return false;
            return Control.BuffersPresses ? time <= FrameSyncMgr.Instance.CommandDelayMs : IsOverOnArrival(time);
        }

        /// <summary>
        /// Returns whether something that lasts for the given time in ms will certainly be over when a command that is sent now arrives. The simulation ignores a
        /// press that arrives too early.
        /// </summary>
        private static bool IsOverOnArrival(int timeLeft) => timeLeft <= FrameSyncMgr.Instance.CommandDelayMs - 2 * FrameSyncMgr.LogicFrameMs;

        /// <summary>
        /// Returns whether the press does not cast a new skill, but starts aiming, continues the current skill, or helps a petrified hero to break free.
        /// </summary>
        private bool IsUsedWithoutCast(BattleComboSkill slot) =>
            !slot.ShouldCastOnPress || slot == Control.CurFreeComboSkill && Control.IsComboWaitingForPress
                || slot.SlotId == (int)SKILL_SLOT.Normal && IsPetrified;

        /// <summary>Returns the skill that the button casts next, or null if the slot is on cooldown or the current skill may continue by itself.</summary>
        private BattleSkill? GetReadySkill(BattleComboSkill slot)
        {
            var skill = slot.CurrentQteSkill ?? slot.GetNextPhaseSkill();
            if (slot.m_IsCoolDown && skill is not { IsQteEnableFree: true } && !IsOverOnArrival(slot.GetCdLeftTime()))
                return null;
            return slot == Control.CurFreeComboSkill && Control.CheckComboSkillAction(slot.SlotId, false) ? null : skill;
        }

        private sealed class Press
        {
            public readonly BattleComboSkill Slot;

            /// <summary>The id of the cast that was the latest from this slot when the button was pressed. Once there is a newer one, the press has been used.</summary>
            public int PreviousCast;
            public int AgeMs, Angle;
            public Vec2 Direction;

            /// <summary>The command that was sent last.</summary>
            public FrameSyncCmd? Command;
            public bool WasSent;

            /// <summary>Whether the hero was able to cast the skill before the latest logic step.</summary>
            public bool IsReady;

            /// <summary>The aiming angle at which the button was released, or null if it has been held since the press.</summary>
            public int? ReleaseAngle;

            /// <summary>Whether the press was created because the attack button is held.</summary>
            public bool IsRepeated;

            public Press(BattleComboSkill slot) => (Slot, PreviousCast) = (slot, GetCurrentCast(slot));

            public int CurrentCast => GetCurrentCast(Slot);

            private static int GetCurrentCast(BattleComboSkill slot) => slot.m_CurFreeSkill?.UniHash ?? 0;
        }
    }
}
