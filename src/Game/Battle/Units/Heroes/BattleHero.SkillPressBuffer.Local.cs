using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.States;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units.Heroes;

public partial class BattleHero
{
    /// <summary>
    /// Buffers the skill buttons that the local player has pressed. Sends each press when the hero can use it, or discards it if this takes too long.
    /// </summary>
    /// <remarks>
    /// The simulation ignores presses that arrive too early. This class only reads the state of the simulation. It must not run scripts, because they have to run
    /// on all clients.
    /// </remarks>
    private sealed class SkillPressBuffer(BattleHero hero)
    {
        /// <summary>How long a press is buffered if its button is not held, in ms.</summary>
        private const int MaxWaitMs = 400;

        /// <summary>How much later than expected a press can have an effect, in ms.</summary>
        private const int MarginMs = 2 * FrameSyncMgr.LogicFrameMs;

        /// <summary>The maximum time in ms that an attack command must wait after the previous one, however long the command delay is.</summary>
        private const int MaxAttackIntervalMs = 256;

        /// <summary>The interval at which a petrified hero tries to break free while the player holds the attack button, in ms.</summary>
        private const int BreakFreeIntervalMs = 150;

        /// <summary>How long the attack button must be held before it can cause a second attack in online battles, in ms.</summary>
        private const int MinHoldMs = 150;

        private Press? _attack;

        /// <summary>The press of any other skill button. A later press replaces it.</summary>
        private Press? _skill;

        private Press? _lastSentSkill;

        private bool _isAttackHeld;
        private Vec2 _lastDirection;
        private int _msSinceLastDirection;

        private SkillControl Control => hero.SkillController;

        private static int CommandDelayMs => FrameSyncMgr.Instance.CommandDelayMs;

        private bool IsPetrified => hero.BuffController.HasBuff((int)BUFF_TYPE.Stone);

        public void Add(BattleComboSkill slot, int angle)
        {
            if (slot.SlotId == (int)SKILL_SLOT.Normal)
            {
                _attack = new Press(slot) { Angle = angle, Direction = _lastDirection, MsSinceSent = _attack?.MsSinceSent ?? Press.NeverSent };
                return;
            }
            if (slot.GetNextPhaseSkill() is { RealSkillConfig: null })
                return; // the skill does not exist, so it must not delay other skills
            if (_skill is { Slot.m_IsCoolDown: false } && GetCooldown(slot) > CommandDelayMs)
                return; // a skill on cooldown must not replace one that is about to be cast
            if (_skill is { WasSent: false } && GetMsUntilReady(_skill.Slot) == 0 && !IsWaitingForAimedSkill(_skill.Slot))
                Send(_skill); // the player has pressed two buttons between two logic steps
            _skill = new Press(slot) { Angle = angle };
        }

        /// <summary>Repeats the attack until its button is released.</summary>
        public void HoldAttack() => _isAttackHeld = true;

        /// <summary>
        /// Records that a button was released. Returns whether the release must be sent now. If the press has not been sent yet, the release is sent together with it.
        /// </summary>
        public bool Release(int slotId, int angle)
        {
            var press = _skill?.Slot.SlotId == slotId ? _skill : _attack?.Slot.SlotId == slotId ? _attack : null;
            press?.ReleaseAngle = angle;
            _isAttackHeld &= slotId != (int)SKILL_SLOT.Normal;
            return press is not { WasSent: false, Slot.IsPressing: false };
        }

        /// <summary>Discards all presses, including presses that were sent but may have been lost. A held attack button continues to repeat the attack.</summary>
        public void Clear() => _attack = _skill = _lastSentSkill = null;

        /// <summary>Sends the presses that have an effect in the next logic step. Called before each logic step.</summary>
        public void Update()
        {
            UpdateDirections();
            if (_skill != null && !UpdateSkill(_skill))
                _skill = null;
            if (_isAttackHeld && _attack == null && hero.GetComboSkill((int)SKILL_SLOT.Normal) is { } slot)
                _attack = new Press(slot) { Direction = _lastDirection };
            if (_attack != null && !UpdateAttack(_attack))
                _attack = null;
            Age(_skill);
            Age(_attack);
        }

        /// <summary>
        /// Updates the directions of the presses. A skill uses the first direction that is held after its button was pressed, but can change it during the first two
        /// logic steps. An attack uses the latest direction, so that the player can turn during the previous attack.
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
            if (_skill != null && (_skill.Direction == Vec2.Zero || _skill.AgeMs <= FrameSyncMgr.LogicFrameMs))
                _skill.Direction = stick;
        }

        /// <summary>
        /// Sends a press of the attack button when the hero can use it. Returns false if the press is no longer needed. While the button is held, the same press is
        /// used for all attacks.
        /// </summary>
        private bool UpdateAttack(Press press)
        {
            UpdateResult(press);
            if (!_isAttackHeld && press.HasResult)
                return false;
            if (IsTooOld(press))
                return IsOnItsWay(press.LastCommand);
            // An attack must not interrupt a skill that the hero is preparing, or replace a skill that is about to be cast.
            bool isBlocked = !IsPetrified && (Control.IsPlayerPreparingSkill || _skill is { Slot.m_IsCoolDown: false });
            // Do not send another press while the simulation has buffered one. Exception: if the button is held and the delay is long, waiting would leave a gap between
            // two attacks.
            bool waitsForBufferedPress = Control.IsPressBuffered(press.Slot) && (!_isAttackHeld || CommandDelayMs <= MaxAttackIntervalMs);
            if (!isBlocked && !waitsForBufferedPress && press.MsSinceSent >= GetMinAttackInterval(press) && CanUseOnArrival(press, MarginMs))
                Send(press);
            return true;
        }

        /// <summary>
        /// Returns the minimum time in ms between the previous attack command and the next one, or int.MaxValue if the previous one must be executed first.
        /// </summary>
        private int GetMinAttackInterval(Press press)
        {
            if (IsPetrified)
                return press.WasSent ? BreakFreeIntervalMs : 0;
            if (press.WasSent && (!_isAttackHeld || press.AgeMs < MinHoldMs))
                return IsOnItsWay(press.LastCommand) ? int.MaxValue : 0; // a second command could cause a second attack
            return IsCertainToArriveInTime(press.Slot) ? Math.Min(CommandDelayMs + MarginMs, MaxAttackIntervalMs) : MarginMs;
        }

        /// <summary>Sends a press of another skill button when the hero can use it. Returns false if the press is no longer needed.</summary>
        private bool UpdateSkill(Press press)
        {
            UpdateResult(press);
            if (press.HasResult)
                return false;
            if (IsTooOld(press))
                return IsOnItsWay(press.LastCommand);
            // Players often press the dodge button right before a direction.
            bool waitsForDirection = press.Slot.SlotId is DodgeSlotId or EditorDodgeSlotId && press.Direction == Vec2.Zero && press.AgeMs == 0;
            if (waitsForDirection || IsWaitingForAimedSkill(press.Slot) || Control.IsPressBuffered(press.Slot))
                return true;

            // If it is not certain that the hero will be ready when the press arrives, send it repeatedly. Only the first press that arrives in time has an effect,
            // because it starts the cooldown.
            bool canSendAgain = IsCertainToArriveInTime(press.Slot) ? !IsOnItsWay(press.LastCommand) : press.MsSinceSent >= MarginMs;
            if (canSendAgain && CanUseOnArrival(press, 0))
                Send(press);
            return true;
        }

        /// <summary>Returns whether the hero will certainly be able to use a press that is sent now, because he is idle, or because his skill buffers it.</summary>
        private bool IsCertainToArriveInTime(BattleComboSkill slot) => Control.BuffersPresses
            || GetMsUntilReady(slot) == 0 && !hero.IsAboveBirthY() && !IsWaitingForFollowUp(slot);

        /// <summary>Sets <see cref="Press.HasResult"/> if the simulation has used or rejected the press. Called before each logic step.</summary>
        private void UpdateResult(Press press)
        {
            int latestCast = press.Slot.m_CurFreeSkill?.UniHash ?? 0;
            if (!press.WasSent || IsOnItsWay(press.FirstCommand))
                press.PreviousCast = latestCast;
            bool isUsed = press.HasOtherEffect || latestCast != press.PreviousCast;
            // If the hero could cast the skill when the press arrived, but did not, the simulation has rejected it, for example because of its cost.
            press.WasReadySinceSent &= GetMsUntilReady(press.Slot) == 0 && !IsWaitingForFollowUp(press.Slot);
            bool isRejected = press.WasReadySinceSent && !IsOnItsWay(press.LastCommand);
            press.HasResult = isUsed || isRejected;
        }

        /// <summary>Returns whether the press must not be sent any more.</summary>
        private bool IsTooOld(Press press)
        {
            if (press == _attack && _isAttackHeld || hero._pressedSkillSlots.Contains(press.Slot.SlotId))
                return false;
            // An attack gets more time, because it is not sent again before the result of the previous command is known.
            return press.AgeMs > MaxWaitMs + (press == _attack ? CommandDelayMs : 0);
        }

        private void Age(Press? press)
        {
            if (press == null)
                return;
            press.MsSinceSent += FrameSyncMgr.LogicFrameMs;
            // Do not count the time until a script enables a follow-up, or the network delay of a skill that the hero can already cast. Always count the first step.
            // Otherwise, a dodge could wait for a direction forever.
            bool isDelayed = press == _skill && press.WasReadySinceSent && IsOnItsWay(press.LastCommand);
            if (press.AgeMs == 0 || !isDelayed && !IsWaitingForFollowUp(press.Slot))
                press.AgeMs += FrameSyncMgr.LogicFrameMs;
        }

        /// <summary>Returns whether the hero will be able to use the press if it is sent now.</summary>
        /// <param name="marginMs">How much earlier the hero must be ready. Ignored if the current skill buffers presses that arrive too early.</param>
        private bool CanUseOnArrival(Press press, int marginMs)
        {
            if (!FrameSyncMgr.Instance.CanAcceptCommands || BattleMain.Instance.Battle is not { IsFightRunning: true } || !hero.IsAlive())
                return false;
            int maxTime = Control.BuffersPresses ? Math.Max(CommandDelayMs, FrameSyncMgr.LogicFrameMs) : Math.Max(CommandDelayMs - marginMs, 0);
            return GetMsUntilReady(press.Slot) <= maxTime || HasOtherEffect(press.Slot);
        }

        private void Send(Press press)
        {
            int slotId = press.Slot.SlotId;
            press.HasOtherEffect = HasOtherEffect(press.Slot);
            press.WasReadySinceSent = GetMsUntilReady(press.Slot) == 0;
            press.MsSinceSent = 0;
            hero.SendDirectionForCast(press.Direction);
            press.LastCommand = hero.SendFreeSkillCommand(slotId, FREE_SKILL_ACTION.Press, press.Angle);
            press.FirstCommand ??= press.LastCommand;
            if (press.ReleaseAngle is { } angle)
                hero.SendFreeSkillCommand(slotId, FREE_SKILL_ACTION.Up, angle);
            if (press == _skill)
                _lastSentSkill = press;
        }

        /// <summary>Returns whether the command has been sent, but the simulation has not executed it yet.</summary>
        private static bool IsOnItsWay(FrameSyncCmd? command) => command != null && !FrameSyncMgr.Instance.HasExecuted(command);

        /// <summary>Returns whether the slot's skill has a follow-up that a script will enable later.</summary>
        private static bool IsWaitingForFollowUp(BattleComboSkill slot) => slot.m_CurFreeSkill is { IsInQtePhase: true, m_QteTargetSkill.IsQteEnableFree: false };

        /// <summary>Returns whether the player is aiming another skill, or is about to do so, and the slot's skill is not meant to interrupt it.</summary>
        private bool IsWaitingForAimedSkill(BattleComboSkill slot)
        {
            var aimedSkill = IsOnItsWay(_lastSentSkill?.LastCommand) ? _lastSentSkill!.Slot.GetNextPhaseSkill()
                : Control is { IsPlayerPreparingSkill: true, Step: SKILL_STEP.Sing } ? Control.m_CurFreeSkill : null;
            return aimedSkill != null && aimedSkill.IsJoystickSkill() && aimedSkill.IsNeedSingSkill() && aimedSkill.m_ComboSkill != slot
                && slot.GetNextPhaseSkill()?.CanInterruptSkill(aimedSkill.RealSkillId) != true;
        }

        /// <summary>
        /// Returns whether the press does not cast a new skill, but starts aiming, continues the current skill, or helps a petrified hero to break free.
        /// </summary>
        private bool HasOtherEffect(BattleComboSkill slot) =>
            !slot.ShouldCastOnPress || slot == Control.CurFreeComboSkill && Control.IsComboWaitingForPress
                || slot.SlotId == (int)SKILL_SLOT.Normal && IsPetrified;

        /// <summary>Returns the remaining cooldown in ms. Returns 0 if the slot has a follow-up skill that can be cast during the cooldown.</summary>
        private static int GetCooldown(BattleComboSkill slot) =>
            slot.m_IsCoolDown && slot.CurrentQteSkill is not { IsQteEnableFree: true } ? Math.Max(slot.GetCdLeftTime(), 1) : 0;

        /// <summary>
        /// Estimates the time in ms until the hero can cast the slot's next skill. Returns 0 if he can cast it now, and 1 if there is no estimate, for example while
        /// he is in the air.
        /// </summary>
        private int GetMsUntilReady(BattleComboSkill slot)
        {
            var followUp = slot.CurrentQteSkill;
            var skill = IsWaitingForFollowUp(slot) || followUp is { IsQteEnableFree: true } ? followUp : slot.GetNextPhaseSkill();
            if (skill == null || slot == Control.CurFreeComboSkill && Control.CheckComboSkillAction(slot.SlotId, false))
                return int.MaxValue; // there is no skill, or the current one may continue by itself
            int cooldown = GetCooldown(slot);
            if (cooldown == 0 && hero.IsFreeToCast(skill))
                return 0;
            int stunTime = Math.Max(hero.BuffController.GetMaxTimeLeft(BuffTraits.InterruptsSkill), hero.ActionStateController.GetCurState() switch
            {
                HurtActionState hurt => hurt.HitStunTimeLeft,
                LyingActionState lying => lying.StandUpTimeLeft,
                _ => 0,
            });
            if (stunTime == 0 && !hero.HasFreeSkillAbility())
                return int.MaxValue; // for example, the hero is grabbed or has been launched
            return Math.Max(Math.Max(cooldown, stunTime), Math.Max(Control.GetMsUntilNextSkill(), 1));
        }

        private sealed class Press(BattleComboSkill slot)
        {
            public const int NeverSent = int.MaxValue / 2;

            public readonly BattleComboSkill Slot = slot;
            public int Angle, AgeMs;
            public int MsSinceSent = NeverSent;
            public Vec2 Direction;

            /// <summary>The aiming angle at which the button was released, or null if it has been held since the press.</summary>
            public int? ReleaseAngle;

            /// <summary>The commands that were sent first and last, or null.</summary>
            public FrameSyncCmd? FirstCommand, LastCommand;

            /// <summary>The id of the latest cast from this slot before the first command was executed.</summary>
            public int PreviousCast;

            /// <summary>Whether the press was sent for something else than a cast.</summary>
            public bool HasOtherEffect;

            /// <summary>Whether the hero has been able to cast the skill since the last command was sent.</summary>
            public bool WasReadySinceSent;

            /// <summary>Whether the simulation has used or rejected the press.</summary>
            public bool HasResult;

            public bool WasSent => FirstCommand != null;
        }
    }
}
