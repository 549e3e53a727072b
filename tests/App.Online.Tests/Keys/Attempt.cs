namespace Frameward.App.Tests.Online;

/// <summary>Records what the hero does in each frame of an attempt.</summary>
public sealed class Attempt
{
    /// <summary>The key of each skill, indexed by the hundreds digit of the skill id.</summary>
    private const string SkillKeys = "HJUIOLKL?O";

    private readonly List<Cast> _casts = [];
    private readonly List<(ACTION_STATE Action, int X)> _states = [];
    private int _lastCastId;

    public IReadOnlyList<Cast> Casts => _casts;

    /// <summary>Returns the first frame in which the hero runs, or -1. Ignores all frames before <paramref name="start"/>.</summary>
    public int FindRun(int start) => _states.FindIndex(start, state => state.Action == ACTION_STATE.Run);

    /// <summary>Returns whether the hero moves to the right (1) or to the left (-1) in the quarter of a second after the given frame.</summary>
    public int GetMoveDirection(int frame) => Math.Sign(_states[Math.Min(frame + 15, _states.Count - 1)].X - _states[frame].X);

    public override string ToString() => string.Join(' ', _casts);

    internal void AddFrame(BattleHero hero)
    {
        var action = hero.GetCurActionStateId();
        if (hero.SkillController.m_CurFreeSkill is { } skill)
        {
            if (skill.UniHash != _lastCastId)
                _casts.Add(new Cast(SkillKeys[skill.RealSkillId / 100 % 10].ToString(), _states.Count, hero.GetFaceDirection()));
            _lastCastId = skill.UniHash;
            _casts[^1].IsPrepared |= action is not (ACTION_STATE.SingSkill or ACTION_STATE.ChargeSkill);
        }
        _states.Add((action, hero.GetPosition().x));
    }
}

/// <param name="Key">The key of the skill.</param>
/// <param name="Frame">The frame in which the cast starts.</param>
/// <param name="Direction">1 if the hero faces right, -1 if he faces left.</param>
public sealed record Cast(string Key, int Frame, int Direction)
{
    /// <summary>Whether the cast time or the charge has ended, so that the skill takes effect.</summary>
    public bool IsPrepared { get; set; }

    public override string ToString() => $"{Key}{(IsPrepared ? "" : " (broken off)")} at {Frame}";
}
