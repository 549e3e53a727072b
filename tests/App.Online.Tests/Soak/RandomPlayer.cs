namespace Frameward.App.Tests.Soak;

/// <summary>
/// A player who does anything that the views can do, by the throw of its own dice. In between, and in the end, it lets the hero fight by itself,
/// and one in three does so all the time.
/// </summary>
public sealed class RandomPlayer(int seed)
{
    /// <summary>From this frame on the hero is left to itself, so that the level comes to its end.</summary>
    private const int LastRandomFrame = 6000;

    /// <summary>Of the endless battle. At the last its view offers no way on.</summary>
    private const int MaxDepth = 10;

    private static readonly int[] Slots = [0, 0, 0, 0, 1, 2, 3, 4, 5, 6, 8, 8];

    private readonly Random _random = new(seed);
    private readonly SortedDictionary<string, int> _eventCounts = [];
    private readonly bool _onlyAutoFights = seed % 3 == 0;
    private int _frameCount, _modeEndFrame, _moveEndFrame, _pressEndFrame, _lastSlot, _depth, _giveUpFrame = -1;
    private int? _heldSlot;
    private bool _isRandom, _onlyWalks, _isSpectating;
    private (bool IsAlive, bool ByItself) _previousState = (true, false);

    private static BattleManager Manager => BattleManager.Instance;

    /// <summary>Nothing but the end of the level keeps the battle going now.</summary>
    public bool UsesOnlyAutoFight => _onlyAutoFights || _frameCount > LastRandomFrame;

    /// <summary>What has become of the hero, and how often.</summary>
    public string Summary => string.Join(", ", _eventCounts.Select(eventName => $"{eventName.Key} {eventName.Value}"));

    /// <summary>Once a frame, while a battle runs.</summary>
    public void Update()
    {
        if (BattleMain.Instance.Battle is not { } battle || Manager.IsSendFinishBattle())
            return;
        if (_frameCount == 0)
            Manager.IsAutoFight = false; // it may be on from the battle before
        if (_frameCount++ == 0 && (!_onlyAutoFights && IsOneIn(6) || battle is TrainBattle))
            _giveUpFrame = _random.Next(1, LastRandomFrame); // a battle without a step cannot be compared
        if (BattleMain.Instance.BattleScene?.MainActor is { } hero)
            CountStateChanges(hero);
        if (_frameCount >= _modeEndFrame)
            (_isRandom, _onlyWalks, _modeEndFrame) = (!_isRandom && !UsesOnlyAutoFight, IsOneIn(2), _frameCount + _random.Next(100, 900));

        if (_frameCount == _giveUpFrame + 1 && battle.OpenDialogIds.Count > 0)
            _giveUpFrame++; // a replay ends as soon as a dialogue opens that nobody closes
        if (_frameCount == _giveUpFrame + 1)
            Manager.FlowGiveUp();
        else if (IsOneIn(20))
            RespondToBattle(battle);
        else if (_isRandom && _onlyWalks)
            WalkTowardsEnemy();
        else if (_isRandom && IsOneIn(5))
            PerformRandomAction();
    }

    private bool IsOneIn(int cases) => _random.Next(cases) == 0;
    private int PickRandom(params ReadOnlySpan<int> choices) => choices[_random.Next(choices.Length)];
    private Vec2 GetRandomDirection() => new(_random.Next(-1, 2), _random.Next(-1, 2));

    /// <summary>Gives whatever the battle may be waiting for.</summary>
    private void RespondToBattle(BaseBattle battle)
    {
        Manager.Pause(false);
        if (battle.OpenDialogIds is [var dialogue, ..])
            Manager.FinishDialog(dialogue);
        if (battle.GetLevelType() == BATTLE_LEVEL_TYPE.Guide)
            FinishGuideTip();
        if (battle is EndlessBattle && Manager.GetClockPhaseTimeStatus() && IsOneIn(3))
            ChooseEndlessDepth();
        if (battle is TrainBattle && IsOneIn(15))
            RestartTraining();
        if (BattleMain.Instance.BattleScene?.MainActor is not { } hero)
            return;

        if (hero.IsDead() && !ClientPlayer.IsPvp)
            ReviveOrSpectate(hero);
        if (_isRandom)
            return;
        ReleaseButton();
        if (hero.MainHeroMoveDir != Vec2.Zero)
            Manager.ActorMove(Vec2.Zero);
        if (!Manager.IsAutoFight && hero.IsAlive())
            ToggleAutoFight();
    }

    /// <summary>As the views do: the button changes at once, and its player trusts it.</summary>
    private static void ToggleAutoFight()
    {
        Manager.IsAutoFight = !Manager.IsAutoFight;
        Manager.SetAutoFight(Manager.IsAutoFight);
    }

    private void CountStateChanges(BattleHero hero)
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

    private void ChooseEndlessDepth()
    {
        if (_depth == MaxDepth)
            return;
        if (++_depth == MaxDepth || UsesOnlyAutoFight || IsOneIn(4))
        {
            _depth = MaxDepth;
            Manager.ExitTheEndlessFarming();
            return;
        }
        Manager.UpdateGreedValue($"{_random.Next(200)}:200");
        Manager.LuaAddBuffOrPandoraToAllHero([_random.Next(1081, 1086)], null);
        Manager.EnterTheEndlessFarming();
    }

    private void RestartTraining()
    {
        if (IsOneIn(3))
            Manager.EndTrain();
        Manager.ResetMainActorData();
        Manager.StartTrain($"{_random.Next(4)},15000,{PickRandom(1501, 1005, 1006, 1401)},1,{PickRandom(1, 10, 30)},{PickRandom(0, 1072)},{_random.Next(2)},{_random.Next(2)},0,");
        Manager.SetTrainHeroAttr(IsOneIn(2) ? "" : "2:2:0.5:1,4:1:0.3:0");
        Manager.TrainClearCD();
        Manager.SetAutoFight(Manager.IsAutoFight); // as its view does
    }

    /// <summary>Who has refused watches the others from then on.</summary>
    private void ReviveOrSpectate(BattleHero hero)
    {
        if (_isSpectating)
            return;
        _isSpectating = IsOneIn(2);
        if (!_isSpectating)
        {
            Manager.RebirthPlayer(hero.GetUid());
            return;
        }
        Manager.CancelRebirth();
        CountEvent("watched");
    }

    /// <summary>Walks up to an enemy, or anywhere, and lets the others fight: so heroes also fall while their players steer them.</summary>
    private void WalkTowardsEnemy()
    {
        if (_frameCount <= _moveEndFrame || BattleMain.Instance.BattleScene is not { MainActor: { } hero } scene)
            return;
        ReleaseButton();
        if (Manager.IsAutoFight)
            ToggleAutoFight();
        var enemy = scene.GetAllMonster().Find(monster => monster.Camp != hero.Camp && monster.IsAlive());
        if (enemy != null && !IsOneIn(4))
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
                _moveEndFrame = _frameCount + (IsOneIn(3) ? _random.Next(200) : 0);
                break;
            case < 26 when _frameCount > _pressEndFrame:
                ReleaseButton();
                // Players press again what is being cast, and hold it.
                bool repeatsSlot = IsOneIn(3);
                _heldSlot = _lastSlot = repeatsSlot ? _lastSlot : PickRandom(Slots);
                _pressEndFrame = _frameCount + (repeatsSlot ? _random.Next(200) : 0);
                Manager.FreeSkill((SKILL_SLOT)_heldSlot, InputStatus.Down, 0);
                break;
            case >= 26 and < 31 when _frameCount > _pressEndFrame:
                ReleaseButton();
                break;
            case >= 31 and < 34 when _heldSlot is { } aimed:
                Manager.UpdateCursorDir(aimed, GetRandomDirection());
                break;
            case 34:
                Manager.FreeSkill((SKILL_SLOT)PickRandom(Slots), InputStatus.ManualBreak, 0);
                break;
            case 35:
                Manager.UseItem(BATTLEITEM_MAINTYPE.Medicine);
                break;
            case 36 when Manager.CanLocalPause():
                Manager.Pause(true);
                break;
            case 37:
                ToggleAutoFight();
                break;
            case 38:
                Manager.SetAutoUseHpItem(IsOneIn(2), _random.Next(100));
                break;
            case 39:
                Manager.GroupPvpSupport();
                break;
        }
    }

    // Only a running fight hears a release, so it waits for one, as the views' does.
    private void ReleaseButton()
    {
        if (_heldSlot is not { } slot || BattleMain.Instance.Battle!.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle)
            return;
        Manager.FreeSkill((SKILL_SLOT)slot, InputStatus.Up, 45 * _random.Next(-3, 5));
        _heldSlot = null;
    }
}
