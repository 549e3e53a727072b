namespace Frameward.App.Tests.Soak;

/// <summary>
/// A player who does anything that the views can do, by the throw of its own dice. In between, and in the end, it lets the hero fight by itself,
/// and one in three does so all the time.
/// </summary>
public sealed class Monkey(int seed)
{
    /// <summary>From this frame on the hero is left to itself, so that the level comes to its end.</summary>
    private const int LastWildFrame = 6000;

    /// <summary>Of the endless battle. At the last its view offers no way on.</summary>
    private const int Depths = 10;

    private static readonly int[] Slots = [0, 0, 0, 0, 1, 2, 3, 4, 5, 6, 8, 8];

    private readonly Random _dice = new(seed);
    private readonly SortedDictionary<string, int> _deeds = [];
    private readonly bool _isPatient = seed % 3 == 0;
    private int _frame, _spellEnds, _holdEnds, _pressEnds, _lastSlot, _depths, _givesUpAt = -1;
    private int? _heldSlot;
    private bool _isWild, _strolls, _watches;
    private (bool IsAlive, bool ByItself) _last = (true, false);

    private static BattleManager Manager => BattleManager.Instance;

    /// <summary>Nothing but the end of the level keeps the battle going now.</summary>
    public bool IsCalm => _isPatient || _frame > LastWildFrame;

    /// <summary>What has become of the hero, and how often.</summary>
    public string Story => string.Join(", ", _deeds.Select(deed => $"{deed.Key} {deed.Value}"));

    /// <summary>Once a frame, while a battle runs.</summary>
    public void Act()
    {
        if (BattleMain.Instance.Battle is not { } battle || Manager.IsSendFinishBattle())
            return;
        if (_frame == 0)
            Manager.IsAutoFight = false; // it may be on from the battle before
        if (_frame++ == 0 && (!_isPatient && OneIn(6) || battle is TrainBattle))
            _givesUpAt = _dice.Next(1, LastWildFrame); // a battle without a step cannot be compared
        if (BattleMain.Instance.BattleScene?.MainActor is { } hero)
            Note(hero);
        if (_frame >= _spellEnds)
            (_isWild, _strolls, _spellEnds) = (!_isWild && !IsCalm, OneIn(2), _frame + _dice.Next(100, 900));

        if (_frame == _givesUpAt + 1 && battle.OpenDialogs.Count > 0)
            _givesUpAt++; // a replay ends as soon as a dialogue opens that nobody closes
        if (_frame == _givesUpAt + 1)
            Manager.FlowGiveUp();
        else if (OneIn(20))
            Answer(battle);
        else if (_isWild && _strolls)
            Stroll();
        else if (_isWild && OneIn(5))
            Fidget();
    }

    private bool OneIn(int cases) => _dice.Next(cases) == 0;
    private int OneOf(params ReadOnlySpan<int> choices) => choices[_dice.Next(choices.Length)];
    private Vec2 AnyWay() => new(_dice.Next(-1, 2), _dice.Next(-1, 2));

    /// <summary>Gives whatever the battle may be waiting for.</summary>
    private void Answer(BaseBattle battle)
    {
        Manager.Pause(false);
        if (battle.OpenDialogs is [var dialogue, ..])
            Manager.FinishDialog(dialogue);
        if (battle.GetLevelType() == BATTLE_LEVEL_TYPE.Guide)
            FollowTheGuide();
        if (battle is EndlessBattle && Manager.GetClockPhaseTimeStatus() && OneIn(3))
            ChooseDepth();
        if (battle is TrainBattle && OneIn(15))
            Train();
        if (BattleMain.Instance.BattleScene?.MainActor is not { } hero)
            return;

        if (hero.IsDead() && !ClientPlayer.IsPvp)
            RiseOrStay(hero);
        if (_isWild)
            return;
        Release();
        if (hero.MainHeroMoveDir != Vec2.Zero)
            Manager.ActorMove(Vec2.Zero);
        if (!Manager.IsAutoFight && hero.IsAlive())
            PressAuto();
    }

    /// <summary>As the views do: the button changes at once, and its player trusts it.</summary>
    private static void PressAuto()
    {
        Manager.IsAutoFight = !Manager.IsAutoFight;
        Manager.SetAutoFight(Manager.IsAutoFight);
    }

    private void Note(BattleHero hero)
    {
        var now = (IsAlive: hero.IsAlive(), hero.AIEnable);
        if (_last.IsAlive != now.IsAlive)
            Count(now.IsAlive ? "rose" : "died");
        _watches &= !now.IsAlive;
        if (_last.ByItself != now.AIEnable && now.IsAlive)
            Count(now.AIEnable ? "handed back" : "taken over");
        _last = now;
    }

    private void Count(string deed) => _deeds[deed] = _deeds.GetValueOrDefault(deed) + 1;

    private void FollowTheGuide()
    {
        Manager.FinishGuideTip(_dice.Next(1, 6));
        Manager.SendPhaseCustomPreEvent("Dodged");
    }

    private void ChooseDepth()
    {
        if (_depths == Depths)
            return;
        if (++_depths == Depths || IsCalm || OneIn(4))
        {
            _depths = Depths;
            Manager.ExitTheEndlessFarming();
            return;
        }
        Manager.UpdateGreedValue($"{_dice.Next(200)}:200");
        Manager.LuaAddBuffOrPandoraToAllHero([_dice.Next(1081, 1086)], null);
        Manager.EnterTheEndlessFarming();
    }

    private void Train()
    {
        if (OneIn(3))
            Manager.EndTrain();
        Manager.ResetMainActorData();
        Manager.StartTrain($"{_dice.Next(4)},15000,{OneOf(1501, 1005, 1006, 1401)},1,{OneOf(1, 10, 30)},{OneOf(0, 1072)},{_dice.Next(2)},{_dice.Next(2)},0,");
        Manager.SetTrainHeroAttr(OneIn(2) ? "" : "2:2:0.5:1,4:1:0.3:0");
        Manager.TrainClearCD();
        Manager.SetAutoFight(Manager.IsAutoFight); // as its view does
    }

    /// <summary>Who has refused watches the others from then on.</summary>
    private void RiseOrStay(BattleHero hero)
    {
        if (_watches)
            return;
        _watches = OneIn(2);
        if (!_watches)
        {
            Manager.RebirthPlayer(hero.GetUid());
            return;
        }
        Manager.CancelRebirth();
        Count("watched");
    }

    /// <summary>Walks up to an enemy, or anywhere, and lets the others fight: so heroes also fall while their players steer them.</summary>
    private void Stroll()
    {
        if (_frame <= _holdEnds || BattleMain.Instance.BattleScene is not { MainActor: { } hero } scene)
            return;
        Release();
        if (Manager.IsAutoFight)
            PressAuto();
        var enemy = scene.GetAllMonster().Find(monster => monster.Camp != hero.Camp && monster.IsAlive());
        if (enemy != null && !OneIn(4))
        {
            var way = enemy.GetPosition() - hero.GetPosition();
            Manager.ActorMove(new Vec2(way.x, way.z));
        }
        else
            Manager.ActorMove(AnyWay());
        _holdEnds = _frame + _dice.Next(60);
    }

    private void Fidget()
    {
        switch (_dice.Next(40))
        {
            case < 12 when _frame > _holdEnds:
                Manager.ActorMove(AnyWay());
                _holdEnds = _frame + (OneIn(3) ? _dice.Next(200) : 0);
                break;
            case < 26 when _frame > _pressEnds:
                Release();
                // Players press again what is being cast, and hold it.
                bool isImpatient = OneIn(3);
                _heldSlot = _lastSlot = isImpatient ? _lastSlot : OneOf(Slots);
                _pressEnds = _frame + (isImpatient ? _dice.Next(200) : 0);
                Manager.FreeSkill((SKILL_SLOT)_heldSlot, InputStatus.Down, 0);
                break;
            case >= 26 and < 31 when _frame > _pressEnds:
                Release();
                break;
            case >= 31 and < 34 when _heldSlot is { } aimed:
                Manager.UpdateCursorDir(aimed, AnyWay());
                break;
            case 34:
                Manager.FreeSkill((SKILL_SLOT)OneOf(Slots), InputStatus.ManualBreak, 0);
                break;
            case 35:
                Manager.UseItem(BATTLEITEM_MAINTYPE.Medicine);
                break;
            case 36 when Manager.CanLocalPause():
                Manager.Pause(true);
                break;
            case 37:
                PressAuto();
                break;
            case 38:
                Manager.SetAutoUseHpItem(OneIn(2), _dice.Next(100));
                break;
            case 39:
                Manager.GroupPvpSupport();
                break;
        }
    }

    // Only a running fight hears a release, so it waits for one, as the views' does.
    private void Release()
    {
        if (_heldSlot is not { } slot || BattleMain.Instance.Battle!.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle)
            return;
        Manager.FreeSkill((SKILL_SLOT)slot, InputStatus.Up, 45 * _dice.Next(-3, 5));
        _heldSlot = null;
    }
}
