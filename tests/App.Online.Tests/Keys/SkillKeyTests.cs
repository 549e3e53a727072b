using static Frameward.Game.Config.Tables.Skills.BATTLE_EFFECT_ATTR_TYPE;

namespace Frameward.App.Tests.Online;

/// <summary>
/// Presses skill keys at different moments, as players do who tap the attack key J or hold it, and counts how often the hero does what they want. All times are
/// in display frames of 1/60 s.
/// </summary>
public sealed class SkillKeyTests : AppTest
{
    private const int AttemptCount = 12;

    /// <summary>How long a tapped key is down.</summary>
    private const int TapLength = 5;

    /// <summary>The time between the starts of two taps of J.</summary>
    private const int TapInterval = 10;

    private const int SleepBuffId = 1014;

    /// <summary>The ids of daze, stun, freeze, sleep and petrification. 0 stands for hit stun.</summary>
    private static readonly int[] StunBuffIds = [1034, 1011, 1013, SleepBuffId, 1012, 0];

    private KeyboardBattle _battle = null!;
    private string _hero = "";

    /// <summary>The maximum delay of a skill: one logic step. In online battles, logic steps can also be delayed.</summary>
    private int Tolerance => _battle.IsOnline ? 6 : 3;

    private Scenario[] Scenarios =>
    [
        new("taps J, and taps or holds L: the flame is cast", i => PressWhileAttacking(i, "L", isTapping: true), "Blade"),
        new("taps J, and taps or holds O: the bell falls", i => PressWhileAttacking(i, "O", isTapping: true), "Lamplighter"),
        new("holds J, and taps or holds L: the flame is cast", i => PressWhileAttacking(i, "L", isTapping: false), "Blade"),
        new("holds J, and taps or holds O: the bell falls", i => PressWhileAttacking(i, "O", isTapping: false), "Lamplighter"),
        new("holds J, and taps O and then U, which is on cooldown: the bell falls", PressKeyOnCooldownAfterBell, "Lamplighter"),
        new("taps J, and K in hit stun: the hero dodges", DodgeInHitStun),
        new("taps U a little before the end of O, and then J: U is cast", PressEarlyAndThenAttack),
        new("holds U, I or L while the bell is aimed: the bell falls, and then the other skill is cast", i => HoldDuringOtherSkill(i, "UIL"), "Lamplighter"),
        new("taps U, and then I, while the bell is aimed: the bell falls", TapTwoKeysWhileAiming, "Lamplighter"),
        new("holds U or I right after O: O is cast, and then the other skill", i => HoldDuringOtherSkill(i, "UI"), "Blade"),
        new("taps K while the bell is aimed: the hero dodges at once", DodgeWhileAiming, "Lamplighter"),
        new("holds J, releases it and runs: there is no other blow", ReleaseAttackAndRun, WorksOnPoorConnection: true),
        new("taps J twice: there are two blows", TapTwice, WorksOnPoorConnection: true),
        new("taps or holds J, and taps A during a blow: the next blow goes left", TurnDuringBlow, WorksOnPoorConnection: true),
        new("holds a direction and taps K or U: the hero reacts at once", PressWithDirection),
        new("taps U, I or L during O, which throws him up: it is cast when he lands", PressDuringRisingCut, "Blade", WorksOnPoorConnection: true),
        new("taps J once during O: there is only one blow", TapAttackDuringRisingCut, "Blade"),
        new("taps O twice: the falling cut follows", TapRisingCutTwice, "Blade", WorksOnPoorConnection: true),
        new("taps K, and a direction 1/60 s later: the dash goes there", i => DodgeBeforeDirection(i, 1)),
        new("taps K, and a direction 1/30 s later: the dash goes there", i => DodgeBeforeDirection(i, 2)),
        new("taps K and a direction in hit stun: the dash goes there", DodgeWithDirectionInHitStun),
        new("taps K up to 0.35 s before a stun ends: the hero dodges", DodgeBeforeStunEnds),
        new("taps K more than 0.5 s before a stun ends: the press is forgotten", DodgeTooEarlyInStun),
        new("taps U or J more than 0.5 s before he gets up: the press is forgotten", PressTooEarlyWhileKnockedDown),
        new("taps U up to 0.35 s before its cooldown ends or the hero has got up: it is cast", PressBeforeReady),
        new("taps J while petrified, and may hold U: every tap counts", BreakFreeFromPetrification),
        new("taps or holds a key in hit stun: its skill is cast only once", PressInHitStun),
        new("holds U, O or J from the middle of the whirl: it is cast", HoldDuringWhirl, "Blade"),
        new("taps U, O or J more than 0.5 s before the whirl ends: the press is forgotten", TapTooEarlyDuringWhirl, "Blade"),
    ];

    /// <param name="minSuccessCount">The required number of successful attempts for each scenario.</param>
    [Theory]
    [InlineData("Blade", 0, 0, 0, 11)]
    [InlineData("Lamplighter", 0, 0, 0, 11)]
    [InlineData("Blade", 150, 0, 0, 9)]
    [InlineData("Lamplighter", 150, 0, 0, 9)]
    [InlineData("Blade", 150, 40, 2, 8)]
    [InlineData("Blade", 250, 30, 2, 8)]
    public void HeroDoesWhatPlayerWants(string hero, int latencyMs, int jitterMs, int lossPercent, int minSuccessCount)
    {
        using var battle = _battle = new KeyboardBattle(StartGame, hero, latencyMs, jitterMs, lossPercent);
        _hero = hero;
        bool skipsCommonScenarios = latencyMs > 0 && hero != "Blade"; // to save time
        var scenarios = Scenarios.Where(scenario => scenario.Hero == null ? !skipsCommonScenarios : scenario.Hero == hero);
        var (report, failedCount) = (new List<string>(), 0);
        foreach (var scenario in scenarios.Where(scenario => lossPercent == 0 || scenario.WorksOnPoorConnection))
        {
            string[] faults = [.. Enumerable.Range(0, AttemptCount).Select(scenario.PlayAndFindFault).OfType<string>()];
            bool isFailed = AttemptCount - faults.Length < minSuccessCount;
            failedCount += isFailed ? 1 : 0;
            report.Add($"{(isFailed ? "FAILED" : "passed")} {AttemptCount - faults.Length,2} of {AttemptCount}: {scenario.Name}");
            report.AddRange(faults.Select(fault => "            " + fault));
        }
        string text = $"{hero}, {latencyMs} ms\n{string.Join('\n', report)}";
        TestContext.Current.TestOutputHelper?.WriteLine(text);
        Assert.True(failedCount == 0, text);
        Assert.Empty(Errors);
    }

    /// <summary>Checks that the time for 24 blows and the number of commands do not grow.</summary>
    [Theory]
    [InlineData(0, false, 28)]
    [InlineData(0, true, 28)]
    [InlineData(150, false, 41)]
    [InlineData(150, true, 41)]
    public void HeldAttackKeyCausesNoGapsAndFewCommands(int latencyMs, bool isDirectionHeld, int maxCommandCount)
    {
        const int maxDuration = 565;
        using var battle = new KeyboardBattle(StartGame, "Blade", latencyMs);
        int previousCommandCount = KeyboardBattle.SkillCommandCount;
        KeyPress[] presses = isDirectionHeld ? [new("J", 0, 600), new("A", 20, 600)] : [new("J", 0, 600)];
        var blows = battle.Play(600, presses, _ => KeyboardBattle.StopEnemies()).Casts;
        var (duration, commandCount) = (blows[23].Frame - blows[0].Frame, KeyboardBattle.SkillCommandCount - previousCommandCount);
        string text = $"24 blows in {duration} frames, {commandCount} commands in 10 s";
        TestContext.Current.TestOutputHelper?.WriteLine(text);
        Assert.True(duration <= maxDuration && commandCount <= maxCommandCount, text);
    }

    /// <summary>Checks that the hero attacks as often as on a good connection. The last case interrupts the connection for a second.</summary>
    [Theory]
    [InlineData(150, 40, 2, 0)]
    [InlineData(250, 30, 2, 0)]
    [InlineData(100, 0, 0, 60)]
    public void PoorConnectionDoesNotDelayAttacks(int latencyMs, int jitterMs, int lossPercent, int interruption)
    {
        const int minBlowCount = 23, maxCommandCount = 50;
        using var battle = new KeyboardBattle(StartGame, "Blade", latencyMs, jitterMs, lossPercent);
        battle.Disconnect(interruption);
        int previousCommandCount = KeyboardBattle.SkillCommandCount;
        int heldCount = battle.Play(600, Attack(isTapping: false, 600), _ => KeyboardBattle.StopEnemies()).Casts.Count;
        int commandCount = KeyboardBattle.SkillCommandCount - previousCommandCount;
        int tappedCount = battle.Play(600, Attack(isTapping: true, 600), _ => KeyboardBattle.StopEnemies()).Casts.Count;
        string text = $"{heldCount} blows with {commandCount} commands in 10 s, {tappedCount} if the key is tapped";
        TestContext.Current.TestOutputHelper?.WriteLine(text);
        Assert.True(Math.Min(heldCount, tappedCount) >= minBlowCount && commandCount <= maxCommandCount, text);
    }

    private string? PressWhileAttacking(int attempt, string key, bool isTapping)
    {
        int pressedAt = 25 + 2 * attempt, length = attempt % 2 == 0 ? TapLength : key == "L" ? 50 : 25;
        int end = pressedAt + length + _battle.ReactionFrames + 60;
        return CheckCast(Play(end, [.. Attack(isTapping, end), new(key, pressedAt, pressedAt + length)]), key, pressedAt, pressedAt);
    }

    private string? PressKeyOnCooldownAfterBell(int attempt)
    {
        int pressedAt = 40 + 2 * attempt, end = pressedAt + _battle.ReactionFrames + 60;
        var result = Play(end, [.. Attack(isTapping: false, end), Tap("O", pressedAt), Tap("U", pressedAt + 4)], frame =>
        {
            if (frame == 0)
                KeyboardBattle.Hero.GetComboSkill(1)!.StartCoolDown(10_000);
        });
        return CheckCast(result, "O", pressedAt, pressedAt);
    }

    private string? DodgeInHitStun(int attempt)
    {
        const int hitAt = 30;
        int pressedAt = hitAt + 2 + attempt, readyAt = hitAt + 19, end = readyAt + _battle.ReactionFrames + 10;
        var result = Play(end, [.. Attack(isTapping: true, end), Tap("K", pressedAt)], RunInFrame(hitAt, () => StunHero(300)));
        return CheckCast(result, "K", pressedAt, readyAt);
    }

    private string? PressEarlyAndThenAttack(int attempt)
    {
        var situation = CreateSituationDuringSkill("O");
        int pressedAt = GetEarlyPress(attempt, situation);
        var result = Play(GetEnd(situation), [.. situation.Presses, Tap("U", pressedAt), Tap("J", pressedAt + 4 + attempt % 4)]);
        return CheckCast(result, "U", pressedAt, situation);
    }

    private string? HoldDuringOtherSkill(int attempt, string keys)
    {
        string key = keys[attempt % keys.Length].ToString();
        var situation = CreateSituationDuringSkill("O");
        int pressedAt = 3 * (attempt + 1), end = GetEnd(situation);
        var result = Play(end, [.. situation.Presses, new(key, pressedAt, end)]);
        return CheckCast(result, "O", 0, 0) ?? CheckCast(result, key, pressedAt, situation);
    }

    private string? TapTwoKeysWhileAiming(int attempt)
    {
        int pressedAt = _battle.ReactionFrames + 3 + attempt;
        var result = Play(_battle.ReactionFrames + 50, [Tap("O", 0), Tap("U", pressedAt), Tap("I", pressedAt + 7)]);
        return CheckCast(result, "O", 0, 0);
    }

    private string? DodgeWhileAiming(int attempt)
    {
        int pressedAt = 3 * (attempt + 1);
        return CheckCast(Play(pressedAt + _battle.ReactionFrames + 10, [Tap("O", 0), Tap("K", pressedAt)]), "K", pressedAt, pressedAt);
    }

    private string? ReleaseAttackAndRun(int attempt)
    {
        int releasedAt = 40 + 3 * attempt, end = releasedAt + _battle.ReactionFrames + 60;
        var result = Play(end, [new("J", 0, releasedAt), new(attempt % 2 == 0 ? "A" : "D", releasedAt, end)]);
        int runsAt = result.FindRun(releasedAt);
        return runsAt >= 0 && runsAt <= result.Casts[^1].Frame + 40 && result.Casts[^1].Frame <= releasedAt + _battle.ReactionFrames + Tolerance ? null
            : $"J released at {releasedAt}: {result}, runs at {runsAt}";
    }

    private string? TapTwice(int attempt)
    {
        int secondTap = TapLength + 1 + attempt;
        var result = Play(70 + _battle.ReactionFrames, [Tap("J", 0), Tap("J", secondTap)]);
        return result.Casts.Count == 2 ? null : $"J pressed at 0 and {secondTap}: {result}";
    }

    private string? TurnDuringBlow(int attempt)
    {
        int pressedAt = 25 + 2 * attempt, end = pressedAt + _battle.ReactionFrames + 45;
        var result = Play(end, [.. Attack(isTapping: attempt % 2 == 0, end), new("A", pressedAt, pressedAt + 8)]);
        var nextBlow = result.Casts.FirstOrDefault(cast => cast.Frame > pressedAt + _battle.ReactionFrames + Tolerance);
        return nextBlow is { Direction: -1 } ? null : $"A pressed at {pressedAt}: {result}, the blow at {nextBlow?.Frame} goes right";
    }

    private string? PressWithDirection(int attempt)
    {
        const int pressedAt = 20;
        string key = "KU"[attempt % 2].ToString();
        var result = _battle.Play(pressedAt + _battle.ReactionFrames + 25, [new("D", 0, pressedAt + 10), Tap(key, pressedAt)], phase: 4 * attempt);
        int delay = result.Casts.Count == 0 ? 999 : result.Casts[0].Frame - pressedAt;
        return delay <= _battle.ReactionFrames + 1 ? null : $"{key} pressed at {pressedAt}: {result}";
    }

    private string? PressDuringRisingCut(int attempt)
    {
        string key = "UIL"[attempt % 3].ToString();
        int pressedAt = _battle.ReactionFrames + 35 + 3 * attempt / 2;
        var result = Play(_battle.ReactionFrames + 100, [Tap("O", 0), Tap(key, pressedAt)], RunInFrame(0, PlaceEnemyInFrontOfHero));
        return CheckCast(result, key, pressedAt, result.Casts[0].Frame + 57);
    }

    private string? TapAttackDuringRisingCut(int attempt)
    {
        int pressedAt = _battle.ReactionFrames + 35 + 3 * attempt;
        var result = Play(2 * _battle.ReactionFrames + 130, [Tap("O", 0), Tap("J", pressedAt)], RunInFrame(0, PlaceEnemyInFrontOfHero));
        return result.Casts.Count(cast => cast.Key == "J") <= 1 ? null : $"J pressed at {pressedAt}: {result}";
    }

    private string? TapRisingCutTwice(int attempt)
    {
        int secondTap = TapLength + 1 + 7 * attempt;
        var result = Play(130 + 2 * _battle.ReactionFrames, [Tap("O", 0), Tap("O", secondTap)], RunInFrame(0, PlaceEnemyInFrontOfHero));
        return result.Casts.Count == 2 ? null : $"O pressed at 0 and {secondTap}: {result}";
    }

    private string? DodgeBeforeDirection(int attempt, int delay)
    {
        const int pressedAt = 2;
        var (key, direction) = GetDodgeDirection();
        var result = _battle.Play(pressedAt + _battle.ReactionFrames + 25, [Tap("K", pressedAt), Tap(key, pressedAt + delay)], phase: 4 * attempt);
        return CheckCast(result, "K", pressedAt, pressedAt) ?? CheckDodgeDirection(result, key, pressedAt, direction);
    }

    private string? DodgeWithDirectionInHitStun(int attempt)
    {
        var situation = new Situation("hit stun", 30, [], RunInFrame(0, () => StunHero(500)));
        int pressedAt = GetEarlyPress(attempt, situation);
        var (key, direction) = GetDodgeDirection();
        var result = Play(GetEnd(situation) + 15, [Tap(key, pressedAt - 1), Tap("K", pressedAt)], situation.OnFrame);
        return CheckCast(result, "K", pressedAt, situation) ?? CheckDodgeDirection(result, key, pressedAt, direction);
    }

    private string? DodgeBeforeStunEnds(int attempt)
    {
        int buffId = StunBuffIds[attempt % StunBuffIds.Length];
        return TapEarly(attempt, "K", new Situation("buff " + buffId, buffId == SleepBuffId ? 51 : 31, [], RunInFrame(0, () =>
        {
            if (buffId == 0)
                StunHero(500);
            else
                BuffControl.TryAddBuff(buffId, 0, 500, null, KeyboardBattle.Hero, false, null);
        })));
    }

    private string? DodgeTooEarlyInStun(int attempt)
    {
        var situation = new Situation("long hit stun", 90, [], RunInFrame(0, () => StunHero(1500)));
        int pressedAt = GetTooEarlyPress(attempt, situation);
        var result = Play(GetEnd(situation), [Tap("K", pressedAt)], situation.OnFrame);
        return result.Casts.Count == 0 ? null : $"K pressed at {pressedAt}: {result}";
    }

    private string? PressTooEarlyWhileKnockedDown(int attempt)
    {
        string key = "UJ"[attempt % 2].ToString();
        int pressedAt = GetReadyFrame(Knockdown) - 31 - 2 * _battle.ReactionFrames - attempt;
        var result = Play(GetEnd(Knockdown), [Tap(key, pressedAt)], Knockdown.OnFrame);
        return result.Casts.Count == 0 ? null : $"{key} pressed at {pressedAt}: {result}";
    }

    private string? PressBeforeReady(int attempt)
    {
        return TapEarly(attempt, "U", attempt % 2 == 0
            ? Knockdown
            : new Situation("cooldown", 37, [], RunInFrame(0, () => KeyboardBattle.Hero.GetComboSkill(1)!.StartCoolDown(600))));
    }

    private string? BreakFreeFromPetrification(int attempt)
    {
        const int petrificationBuffId = 1012, durationMs = 4000, requiredTaps = 8, firstTap = 5;
        int interval = TapLength + 1 + attempt % 6, lastTap = firstTap + (requiredTaps - 1) * interval;
        var taps = Enumerable.Range(0, requiredTaps).Select(i => Tap("J", firstTap + i * interval));
        KeyPress[] otherPresses = attempt < 6 ? [] : [new("U", 0, lastTap)];
        Play(lastTap + _battle.ReactionFrames + Tolerance, [.. taps, .. otherPresses], frame =>
        {
            if (frame == 0)
                BuffControl.TryAddBuff(petrificationBuffId, 0, durationMs, null, KeyboardBattle.Hero, false, null);
        });
        return KeyboardBattle.Hero.BuffController.HasBuff((int)BUFF_TYPE.Stone) ? $"J tapped {requiredTaps} times every {interval} frames: still petrified" : null;
    }

    private string? PressInHitStun(int attempt)
    {
        const int pressedAt = 14;
        string key = "JUIOLK"[attempt % 6].ToString();
        int length = attempt < 6 || key == "J" ? TapLength : 30;
        var result = Play(100 + _battle.ReactionFrames, [new(key, pressedAt, pressedAt + length)], frame =>
        {
            if (frame == 0)
                StunHero(500);
            if (frame % 10 == 0)
                KeyboardBattle.Hero.ForceClearAllSkillCD(); // otherwise, the cooldown would prevent a second cast
        });
        return result.Casts.Count == 1 && result.Casts[0].Key == key ? null : $"{key} pressed at {pressedAt} for {length} frames: {result}";
    }

    private string? HoldDuringWhirl(int attempt)
    {
        string key = "UOJ"[attempt % 3].ToString();
        var situation = CreateSituationDuringSkill("I");
        int pressedAt = 20 + 4 * attempt, end = GetEnd(situation);
        return CheckCast(Play(end, [.. situation.Presses, new(key, pressedAt, end)]), key, pressedAt, situation);
    }

    private string? TapTooEarlyDuringWhirl(int attempt)
    {
        string key = "UOJ"[attempt % 3].ToString();
        var situation = CreateSituationDuringSkill("I");
        int pressedAt = GetTooEarlyPress(attempt, situation);
        var result = Play(GetEnd(situation), [.. situation.Presses, Tap(key, pressedAt)]);
        return result.Casts.Count == 1 ? null : $"{key} pressed at {pressedAt}: {result}";
    }

    private string? TapEarly(int attempt, string key, Situation situation)
    {
        int pressedAt = GetEarlyPress(attempt, situation);
        var result = Play(GetEnd(situation), [Tap(key, pressedAt)], situation.OnFrame);
        return CheckCast(result, key, pressedAt, situation) is { } fault ? $"{situation.Name}, {fault}" : null;
    }

    private string? CheckCast(Attempt result, string key, int pressedAt, Situation situation)
    {
        int start = situation.Presses.Length > 0 && result.Casts.Count > 0 ? result.Casts[0].Frame : 0;
        return CheckCast(result, key, pressedAt, start + situation.Duration);
    }

    /// <summary>Checks that the hero casts the skill as soon as he can and only once, and that nothing interrupts its cast time.</summary>
    /// <param name="readyAt">The first frame in which the hero can cast the skill.</param>
    private string? CheckCast(Attempt result, string key, int pressedAt, int readyAt)
    {
        Cast[] casts = [.. result.Casts.Where(cast => cast.Key == key && cast.Frame >= pressedAt)];
        int latest = Math.Max(readyAt, pressedAt + _battle.ReactionFrames) + Tolerance;
        return casts.Length > 0 && casts[0].IsPrepared && casts[0].Frame <= latest && (casts.Length == 1 || key == "J") ? null
            : $"{key} pressed at {pressedAt}, possible at {readyAt}: {result}";
    }

    private static string? CheckDodgeDirection(Attempt result, string key, int pressedAt, int direction) =>
        result.GetMoveDirection(result.Casts[^1].Frame) == direction ? null : $"K pressed at {pressedAt} with {key}: wrong direction, {result}";

    /// <summary>Returns the direction opposite to that of a dodge without a direction key.</summary>
    private (string Key, int Direction) GetDodgeDirection() => _hero == "Blade" ? ("A", -1) : ("D", 1);

    /// <summary>Returns a moment up to 0.35 s before the hero can cast a skill.</summary>
    private int GetEarlyPress(int attempt, Situation situation) => GetReadyFrame(situation) - 2 - 5 * attempt / 3;

    /// <summary>Returns a moment at least 0.5 s before the hero can cast a skill.</summary>
    private int GetTooEarlyPress(int attempt, Situation situation) => GetReadyFrame(situation) - 31 - _battle.ReactionFrames - 3 * attempt;

    private int GetReadyFrame(Situation situation) => situation.Duration + (situation.Presses.Length == 0 ? 0 : _battle.ReactionFrames);

    /// <summary>Returns a frame in which the next skill has certainly started.</summary>
    private int GetEnd(Situation situation) => GetReadyFrame(situation) + _battle.ReactionFrames + 10;

    private static Situation Knockdown { get; } = new("knockdown", 95, [], RunInFrame(0, () =>
        HitHero(new TestHit(1, (ForceDist, 1000), (ForceSpeed, 4000)) { Effect = { canFall = true } })));

    /// <summary>Creates a situation in which the hero casts another skill.</summary>
    private Situation CreateSituationDuringSkill(string key) => new(key, (key, _hero) switch
    {
        ("I", _) => 100,
        ("O", "Blade") => 46,
        _ => 60,
    }, [Tap(key, 0)]);

    private Attempt Play(int frames, IEnumerable<KeyPress> presses, Action<int>? onFrame = null) => _battle.Play(frames, presses, onFrame);

    private static KeyPress Tap(string key, int start) => new(key, start, start + TapLength);

    private static IEnumerable<KeyPress> Attack(bool isTapping, int end) =>
        isTapping ? Enumerable.Range(0, end / TapInterval).Select(i => Tap("J", i * TapInterval)) : [new("J", 0, end)];

    /// <summary>Returns a callback for <see cref="Play"/> that runs the action in the given frame.</summary>
    private static Action<int> RunInFrame(int frame, Action action) => currentFrame =>
    {
        if (currentFrame == frame)
            action();
    };

    private static void PlaceEnemyInFrontOfHero()
    {
        KeyboardBattle.Enemy.ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
        KeyboardBattle.Enemy.ForceSetPosition(KeyboardBattle.Hero.GetPosition() + new FVector3(1.3f, 0, 0), true);
    }

    private static void StunHero(int hitStunMs) => HitHero(new TestHit(1, (HardValue, hitStunMs)));

    private static void HitHero(TestHit hit)
    {
        const int maxTries = 50; // the hero can evade hits
        Assert.True(Enumerable.Range(0, maxTries).Any(_ => hit.Apply(KeyboardBattle.Enemy, KeyboardBattle.Hero)), "The hero cannot be hit");
    }

    /// <param name="Name">What the player does, and what should happen.</param>
    /// <param name="PlayAndFindFault">Plays the attempt with the given number. If the hero does not do what the player wants, returns what he does.</param>
    /// <param name="Hero">The hero who has the skills, or null for both heroes.</param>
    /// <param name="WorksOnPoorConnection">Whether the hero does what the player wants even if the delay of his commands changes constantly.</param>
    private sealed record Scenario(string Name, Func<int, string?> PlayAndFindFault, string? Hero = null, bool WorksOnPoorConnection = false);

    /// <summary>Something that prevents the hero from casting a skill for some time.</summary>
    /// <param name="Duration">The time until the hero can cast a skill. It starts with the first frame, or when the hero reacts to the presses.</param>
    private sealed record Situation(string Name, int Duration, KeyPress[] Presses, Action<int>? OnFrame = null);
}
