using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.InputCommands;
using Frameward.Game.Shell.LuaHost;
using static Frameward.Game.LevelFiles.LevelSceneActionType;

namespace Frameward.Game.Battle.Levels;

// Actions that affect only the UI, camera and input.
public partial class LevelPhaseActionObj
{
    private const float MinTimeScale = 0.2f;

    private AnimationPlayer? _cutscene;

    private void ExecuteViewAction(BattleScene scene)
    {
        switch (m_Data.actionType)
        {
            case ShowBattleView:
                BattleView.Ornament.Display();
                GameLuaBridge.BattleViewPhaseActionShow(true);
                break;
            case HideBattleView:
                BattleView.Ornament.Hide();
                GameLuaBridge.BattleViewPhaseActionShow(false);
                break;
            case OpenUIFogEffect:
                GameLuaBridge.ShowView("BattleFogView");
                break;
            case CloseUIFogEffect:
                GameLuaBridge.HideBattleFogView();
                break;
            case PlayCg when IntParams is [var index, ..] && scene.GetSceneRoot()?.cgTimelines.ElementAtOrDefault(index) is { } cutScene:
                PlayCutscene(cutScene);
                break;
            case BattleCameraEnable when IntParams is [var enable]:
                BattleView.Camera.SetCameraEnable(enable == On);
                break;
            case InputManagerEnable when IntParams is [var enable]:
                InputManager.Instance.Active = enable == On;
                break;
            case EnableViewInteraction when IntParams is [var enable] && StringParams is [{ Length: > 0 } view]:
                GameLuaBridge.SetViewInteractable(view, enable == On);
                break;
            case ShenyuanWaveCountdown when IntParams is [var wave, var seconds]:
                BattleView.Ornament.ShenyuanCountdown(wave, seconds);
                break;
        }
    }

    /// <summary>
    /// Plays a cutscene and hides it when it ends. Despite its name, AddRealTimer uses game time, so the timer stays in sync with the cutscene.
    /// </summary>
    private void PlayCutscene(AnimationPlayer cutScene)
    {
        _cutscene = cutScene;
        cutScene.SceneObject.Active = true;
        cutScene.Play();
        BTimerManager.Instance.AddRealTimer(cutScene.SceneObject.Name, (int)(cutScene.Length * 1000), EndCutscene);
    }

    private void EndCutscene()
    {
        _cutscene!.Stop();
        _cutscene.SceneObject.Active = false;
        BattleView.Camera.ResetConfigData();
        BattleView.Camera.ResetLayerMash();
    }

    /// <summary>
    /// Starts slow motion. The speed is in thousandths of the normal speed. The duration is in ms of game time, so 1000 ms at half speed take 2 seconds.
    /// </summary>
    private void StartVictorySlowMotion(int duration, int speed)
    {
        InputManager.Instance.Active = false;
        BattleManager.SetTimeScale(Math.Clamp(speed / 1000f, MinTimeScale, 1));
        BTimerManager.Instance.AddRealTimer("BossShowTime", duration, EndVictorySlowMotion);
    }

    // Restores the normal speed and allows the battle result to be shown. Do not make this method static, because Close can only cancel timers whose callback
    // belongs to this object.
    private void EndVictorySlowMotion()
    {
        BattleManager.SetTimeScale(1);
        BattleManager.Instance.SetBattlePlayBullettime(false);
    }
}
