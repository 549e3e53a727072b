/*
 * Supplies members that phase code can call on battle types, each with an empty body or a simple
 * result. They are extension members, so an instance member with a matching signature is chosen
 * over them without any change to the callers.
 */
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

// UNBUILT: what others are writing. A real member takes over by itself; this file then goes.
internal static class PhasesUnbuilt
{
    extension(BattleManager manager)
    {
        public void OpenDialog(int dialogId) { }
        public void Pause(bool value) { }
        public void ActionCountDownTimeToDo() { }
        public void SetClockPhaseTimeStatus(bool isPause) { }
        public void SetBattlePlayBullettime(bool value) { }
        public bool IsQinglongNetFinish() => false;
        public bool IsEndlessFinish() => false;
    }

    extension(BaseBattle battle)
    {
        // True until the scene has a main actor. LevelScenePhaseData.Enter then skips its
        // PhaseEnter action check.
        public bool IsLoading => battle.GetBattleScene()?.MainActor == null;
        public bool IsFinishBattleBlackScreen => true;
        public void PauseAfterStep() { }
    }

    extension(BattleFactory)
    {
        public static BattleEntityInfo? CreateLocalEntityInfo(LevelSceneEntityDatabase entity) => null;
    }
}
