namespace Frameward.App.Tests.Soak;

/// <summary>
/// Simulates a player who performs random actions and sometimes turns on auto-battle. If the seed is divisible by 3, auto-battle is always on.
/// </summary>
public sealed class RandomPlayer(int seed)
{
    /// <summary>The last frame in which a phase of random input can start. Afterwards, the hero fights automatically to finish the level.</summary>
    private const int RandomInputCutoffFrame = 6000;

    /// <summary>The maximum number of phases that the player completes in an endless battle.</summary>
    private const int MaxDepth = 10;

    private static readonly int[] WeightedSkillSlots = [0, 0, 0, 0, 1, 2, 3, 4, 5, 6, 8, 8];

    private readonly Random _random = new(seed);
    private readonly SortedDictionary<string, int> _eventCounts = [];
    private readonly bool _alwaysAutoFights = seed % 3 == 0;
    private int _frameCount, _modeEndFrame, _moveEndFrame, _pressEndFrame, _lastSlot, _endlessDepth, _giveUpFrame = -1;
    private int? _heldSlot;
    private bool _isInputRandom, _isWalkingOnly, _isSpectating;
    private (bool IsAlive, bool ByItself) _previousState = (true, false);

    private static BattleManager Manager => BattleManager.Instance;

    public bool CanStartRandomInput => !_alwaysAutoFights && _frameCount <= RandomInputCutoffFrame;

    /// <summary>A summary of the hero's deaths, revivals and switches between manual and automatic control.</summary>
    public string Summary => string.Join(", ", _eventCounts.Select(eventName => $"{eventName.Key} {eventName.Value}"));

    /// <summary>Performs the actions for one frame of the battle.</summary>
    public void Update()
    {
        if (BattleMain.Instance.Battle is not { } battle || Manager.IsSendFinishBattle())
            return;
        if (_frameCount == 0)
            Manager.IsAutoFight = false; // the setting may still be on from the previous battle
        if (_frameCount++ == 0 && (!_alwaysAutoFights && OneChanceIn(6) || battle is TrainBattle))
            _giveUpFrame = _random.Next(1, RandomInputCutoffFrame); // starts at 1, because a battle without steps cannot be compared
        if (BattleMain.Instance.BattleScene?.MainActor is { } hero)
            TrackStateChanges(hero);
        if (_frameCount >= _modeEndFrame)
            (_isInputRandom, _isWalkingOnly, _modeEndFrame) = (!_isInputRandom
                && CanStartRandomInput, OneChanceIn(2), _frameCount + _random.Next(100, 900));

        if (_frameCount == _giveUpFrame + 1 && battle.OpenDialogIds.Count > 0)
            _giveUpFrame++; // do not give up during a dialogue, because a replay would end there
        if (_frameCount == _giveUpFrame + 1)
            Manager.FlowGiveUp();
        else if (OneChanceIn(20))
            KeepBattleGoing(battle);
        else if (_isInputRandom && _isWalkingOnly)
            WalkWithoutAttacking();
        else if (_isInputRandom && OneChanceIn(5))
            PerformRandomAction();
    }

    private bool OneChanceIn(int cases) => _random.Next(cases) == 0;
    private int PickRandom(params ReadOnlySpan<int> choices) => choices[_random.Next(choices.Length)];
    private Vec2 GetRandomDirection() => new(_random.Next(-1, 2), _random.Next(-1, 2));

    /// <summary>Responds if the battle is waiting for the player, for example in a dialogue.</summary>
    private void KeepBattleGoing(BaseBattle battle)
    {
        Manager.Pause(false);
        if (battle.OpenDialogIds is [var dialogue, ..])
            Manager.FinishDialog(dialogue);
        if (battle.GetLevelType() == BATTLE_LEVEL_TYPE.Guide)
            FinishGuideTip();
        if (battle is EndlessBattle && Manager.GetClockPhaseTimeStatus() && OneChanceIn(3))
            ContinueOrExitEndlessBattle();
        if (battle is TrainBattle && OneChanceIn(15))
            RestartTraining();
        if (BattleMain.Instance.BattleScene?.MainActor is not { } hero)
            return;

        if (hero.IsDead() && !ClientPlayer.IsPvp)
            ReviveOrSpectate(hero);
        if (_isInputRandom)
            return;
        ReleaseButton();
        if (hero.MainHeroMoveDir != Vec2.Zero)
            Manager.ActorMove(Vec2.Zero);
        if (!Manager.IsAutoFight && hero.IsAlive())
            ToggleAutoFight();
    }

    /// <summary>Turns auto-battle on or off, like the button in the UI.</summary>
    private static void ToggleAutoFight()
    {
        Manager.IsAutoFight = !Manager.IsAutoFight;
        Manager.SetAutoFight(Manager.IsAutoFight);
    }

    private void TrackStateChanges(BattleHero hero)
    {
        var now = (IsAlive: hero.IsAlive(), hero.AIEnable);
        if (_previousState.IsAlive != now.IsAlive)
            CountEvent(now.IsAlive ? "rose" : "died");
        _isSpectating &= !now.IsAlive;
        if (_previousState.ByItself != now.AIEnable && now.IsAlive)
            CountEvent(now.AIEnable ? "handed back" : "taken over");
        _previousState = now;
    }

    private void CountEvent(string eventName) => _eventCounts[eventName] = _eventCounts.GetValueOrDefault(eventName) + 1;

    private void FinishGuideTip()
    {
        Manager.FinishGuideTip(_random.Next(1, 6));
        Manager.SendPhaseCustomPreEvent("Dodged");
    }

    private void ContinueOrExitEndlessBattle()
    {
        if (_endlessDepth == MaxDepth)
            return;
        if (++_endlessDepth == MaxDepth || !CanStartRandomInput || OneChanceIn(4))
        {
            _endlessDepth = MaxDepth;
            Manager.ExitTheEndlessFarming();
            return;
        }
        Manager.UpdateGreedValue($"{_random.Next(200)}:200");
        Manager.LuaAddBuffOrPandoraToAllHero([_random.Next(1081, 1086)], null);
        Manager.EnterTheEndlessFarming();
    }

    private void RestartTraining()
    {
        if (OneChanceIn(3))
            Manager.EndTrain();
        Manager.ResetMainActorData();
        Manager.StartTrain($"{_random.Next(4)},15000,{PickRandom(1501, 1005, 1006, 1401)},1,{PickRandom(1, 10, 30)},"
            + $"{PickRandom(0, 1072)},{_random.Next(2)},{_random.Next(2)},0,");
        Manager.SetTrainHeroAttr(OneChanceIn(2) ? "" : "2:2:0.5:1,4:1:0.3:0");
        Manager.TrainClearCD();
        Manager.SetAutoFight(Manager.IsAutoFight); // the training view does the same
    }

    /// <summary>Revives the hero or declines the revival.</summary>
    private void ReviveOrSpectate(BattleHero hero)
    {
        if (_isSpectating)
            return;
        _isSpectating = OneChanceIn(2);
        if (!_isSpectating)
        {
            Manager.RebirthPlayer(hero.GetUid());
            return;
        }
        Manager.CancelRebirth();
        CountEvent("watched");
    }

    /// <summary>Walks without attacking, so that heroes die often enough to test death and revival.</summary>
    private void WalkWithoutAttacking()
    {
        if (_frameCount <= _moveEndFrame || BattleMain.Instance.BattleScene is not { MainActor: { } hero } scene)
            return;
        ReleaseButton();
        if (Manager.IsAutoFight)
            ToggleAutoFight();
        var enemy = scene.GetAllMonster().Find(monster => monster.Camp != hero.Camp && monster.IsAlive());
        if (enemy != null && !OneChanceIn(4))
        {
            var direction = enemy.GetPosition() - hero.GetPosition();
            Manager.ActorMove(new Vec2(direction.x, direction.z));
        }
        else
            Manager.ActorMove(GetRandomDirection());
        _moveEndFrame = _frameCount + _random.Next(60);
    }

    private void PerformRandomAction()
    {
        switch (_random.Next(40))
        {
            case < 12 when _frameCount > _moveEndFrame:
                Manager.ActorMove(GetRandomDirection());
                _moveEndFrame = _frameCount + (OneChanceIn(3) ? _random.Next(200) : 0);
                break;
            case < 26 when _frameCount > _pressEndFrame:
                ReleaseButton();
                // Real players often press the button of the current skill again.
                bool repeatsSlot = OneChanceIn(3);
                _heldSlot = _lastSlot = repeatsSlot ? _lastSlot : PickRandom(WeightedSkillSlots);
                _pressEndFrame = _frameCount + (repeatsSlot ? _random.Next(200) : 0);
                Manager.FreeSkill((SKILL_SLOT)_heldSlot, InputStatus.Down, 0);
                Manager.FreeSkill((SKILL_SLOT)_heldSlot, InputStatus.LongPress, 0);
                break;
            case >= 26 and < 31 when _frameCount > _pressEndFrame:
                ReleaseButton();
                break;
            case >= 31 and < 34 when _heldSlot is { } aimed:
                Manager.UpdateCursorDir(aimed, GetRandomDirection());
                break;
            case 34:
                Manager.FreeSkill((SKILL_SLOT)PickRandom(WeightedSkillSlots), InputStatus.ManualBreak, 0);
                break;
            case 35:
                Manager.UseItemOfType(BATTLEITEM_MAINTYPE.Medicine);
                break;
            case 36 when Manager.CanLocalPause():
                Manager.Pause(true);
                break;
            case 37:
                ToggleAutoFight();
                break;
            case 38:
                Manager.SetAutoUseHpItem(OneChanceIn(2), _random.Next(100));
                break;
            case 39:
                Manager.GroupPvpSupport();
                break;
        }
    }

    // Releases the held skill button if the battle is running.
    private void ReleaseButton()
    {
        if (_heldSlot is not { } slot || BattleMain.Instance.Battle!.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle)
            return;
        Manager.FreeSkill((SKILL_SLOT)slot, InputStatus.Up, 45 * _random.Next(-3, 5));
        _heldSlot = null;
    }
}
