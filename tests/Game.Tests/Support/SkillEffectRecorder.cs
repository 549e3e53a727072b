namespace Frameward.Game.Tests.Support;

/// <summary>
/// Records what a skill does as words, so that tests can compare it with a description such as "2 hits, launch, Frozen". Buffs, summons and regions have their
/// names from the config tables, without the prefix. Call <see cref="Update"/> after each logic step.
/// </summary>
public sealed class SkillEffectRecorder
{
    private const int MinPullDistance = 3000, MinMoveDistance = 15_000; // in ten-thousandths of a metre

    private readonly BattleActor _caster, _target;
    private readonly FVector3 _casterStart, _targetStart;
    private readonly SortedSet<string> _effects = [];
    private int _casterHp;

    /// <param name="skillId">The skill whose hits are counted. Its level does not matter.</param>
    public SkillEffectRecorder(BattleActor caster, BattleActor target, int skillId)
    {
        (_caster, _target) = (caster, target);
        (_casterStart, _targetStart, _casterHp) = (caster.GetPosition(), target.GetPosition(), caster.UnitData.Attr!.HP);
        int baseSkillId = BattleHelper.GetBaseSkillId(skillId);
        target.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHurted, (_, args) =>
        {
            var hit = args[0].As<AttackInfo>()!;
            if (hit.HitSource is HIT_SOURCE.ActorSkill or HIT_SOURCE.Trajectory && BattleHelper.GetBaseSkillId(hit.SkillId) == baseSkillId)
                HitCount++;
        });
    }

    /// <summary>How many times the skill has hit the target. Burning ground and buffs do not count.</summary>
    public int HitCount { get; private set; }

    public void Update()
    {
        foreach (var buff in _caster.BuffController.GetAllBuffs().Concat(_target.BuffController.GetAllBuffs()))
            AddName(buff.config.name);
        foreach (var entity in _caster.CurScene.GetGlobalEntityList())
        {
            if (entity is BattleMonster monster && monster.MasterId == _caster.EntityIndex)
                AddName(monster.monsterData.config.name);
            else if (entity is BattleRegion region && region.MasterId == _caster.EntityIndex)
                AddName(region.RegionConfig.name);
        }
        AddIf(_target.GetCurActionStateId() == ACTION_STATE.Float, "launch");
        AddIf(_target.GetCurActionStateId() is ACTION_STATE.Fall or ACTION_STATE.Lying, "knockdown");
        AddIf(_target.GetPosition().Distance2D(_casterStart) < _targetStart.Distance2D(_casterStart) - MinPullDistance, "pull");
        AddIf(_caster.GetPosition().Distance2D(_casterStart) > MinMoveDistance, "move");
        AddIf(_caster.UnitData.Attr!.HP > _casterHp, "heal");
        AddIf(_caster.ShieldController.AllShieldHP > 0, "shield");
        _casterHp = _caster.UnitData.Attr!.HP;
    }

    /// <summary>Returns whether the skill had all effects of the description, such as "2 hits, launch". Additional hits and effects are allowed.</summary>
    public bool HasEffects(string description) => description.Split(", ", StringSplitOptions.RemoveEmptyEntries).All(effect =>
        effect.Split(' ') is [var count, "hit" or "hits"] ? HitCount >= int.Parse(count) : _effects.Contains(effect));

    public override string ToString() => string.Join(", ", _effects.Prepend(HitCount == 1 ? "1 hit" : $"{HitCount} hits"));

    private void AddName(string? name) => AddIf(name != null, name?[(name.IndexOf('_') + 1)..] ?? "");

    private void AddIf(bool isActive, string effect)
    {
        if (isActive)
            _effects.Add(effect);
    }
}
