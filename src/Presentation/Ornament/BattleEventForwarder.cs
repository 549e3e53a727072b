using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Presentation.Ornament;

/// <summary>Forwards the local hero's skill events to the Lua skill buttons, and chaos (stagger) events to the health bars of bosses.</summary>
internal sealed class BattleEventForwarder
{
    private static readonly LOGICEVENT_TYPE[] ForwardedEvents =
    [
        LOGICEVENT_TYPE.Skill_CDEnter, LOGICEVENT_TYPE.Skill_CDUpdate, LOGICEVENT_TYPE.Skill_CDFinish, LOGICEVENT_TYPE.Skill_UpdatePhase,
        LOGICEVENT_TYPE.UpdateSkillActionComboPhase, LOGICEVENT_TYPE.Skill_ShowQte, LOGICEVENT_TYPE.Skill_SetForbidTime, LOGICEVENT_TYPE.ManualBreakTip,
        LOGICEVENT_TYPE.Skill_UpdateJoystick, LOGICEVENT_TYPE.BattleChaosValueChange, LOGICEVENT_TYPE.BattleChaoEnterState,
    ];

    private readonly LogicEventDispatcher _dispatcher = LogicEventDispatcher.Instance;
    private readonly BossBars _bossBars;

    public BattleEventForwarder(BossBars bosses)
    {
        _bossBars = bosses;
        foreach (var type in ForwardedEvents)
            _dispatcher.AddViewListener(type, OnLogicEvent);
    }

    public void Dispose()
    {
        foreach (var type in ForwardedEvents)
            _dispatcher.RemoveViewListener(type, OnLogicEvent);
    }

    // Events can be dispatched with any number of arguments, so each case checks the argument count.
    private void OnLogicEvent(int type, ReadOnlySpan<EventArg> args)
    {
        switch ((LOGICEVENT_TYPE)type)
        {
            case LOGICEVENT_TYPE.Skill_CDEnter when args is [var slot, var length]:
                GameLuaBridge.BattleViewSkillCD(slot.Int, length.Int);
                break;
            case LOGICEVENT_TYPE.Skill_CDUpdate when args is [var slot, var length, var left]:
                GameLuaBridge.BattleViewSkillCDUpdate(slot.Int, length.Int, left.Int);
                break;
            case LOGICEVENT_TYPE.Skill_CDFinish when args is [var slot]:
                GameLuaBridge.BattleViewSkillCDFinish(slot.Int);
                break;
            case LOGICEVENT_TYPE.Skill_UpdatePhase when args is [var slot, var phase, var time]:
                var skill = BattleUiHelper.Scene?.MainActor?.GetComboSkill(slot.Int)?.GetSkillByPhase(phase.Int);
                GameLuaBridge.BattleViewUpdateSkillGroupPhase(slot.Int, skill?.RealSkillId ?? 0, time.Int);
                break;
            case LOGICEVENT_TYPE.UpdateSkillActionComboPhase when args is [var slot, var phase, var time]:
                GameLuaBridge.BattleViewUpdateComboPhase(slot.Int, phase.Int, time.Int);
                break;
            case LOGICEVENT_TYPE.Skill_ShowQte when args is [var slot, var skillId, ..]:
                GameLuaBridge.BattleViewShowQteSkill(slot.Int, skillId.Int, 0);
                break;
            case LOGICEVENT_TYPE.Skill_SetForbidTime when args is [var slot, var time]:
                GameLuaBridge.BattleViewSetSlotForbidTime(slot.Int, time.Int);
                break;
            case LOGICEVENT_TYPE.ManualBreakTip when args is [var slot, var isShown]:
                GameLuaBridge.SetManualBreakTip(slot.Int, isShown.Bool);
                break;
            case LOGICEVENT_TYPE.Skill_UpdateJoystick when args is [var slot, var min, var max, var kind, var canDrag]:
                GameLuaBridge.BattleViewUpdateSkillJoystick(slot.Int, min.Int, max.Int, kind.Int, canDrag.Bool);
                break;
            case LOGICEVENT_TYPE.BattleChaosValueChange when args is [var entity, var value]:
                _bossBars.Find(entity.Int)?.SetChaos(value.Int);
                break;
            case LOGICEVENT_TYPE.BattleChaoEnterState when args is [var entity, var state, ..]:
                _bossBars.Find(entity.Int)?.ShowChaosState((ChaosControl.ChaosState)state.Int, args.Length > 2 ? args[2].Int : 0);
                break;
        }
    }
}
