using System.Globalization;
using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Pools;
using Netprotocol;

namespace Frameward.Game.Battle.Flow.Modes;

// Manages the monsters of a training session, and modifies the attributes of the monsters and the hero.
public partial class TrainBattle
{
    /// <summary>The maximum number of living training monsters, and of monsters whose statistics are kept.</summary>
    private const int MaxMonsters = 5;

    private const int MaxKillPasses = 10;

    /// <summary>The entity ids of all living training monsters.</summary>
    private readonly List<int> m_MonsterList = [];

    private readonly List<int> m_SuperKillList = [];
    private List<int> m_MonsterAddBuffList = [];
    private HeroAttrChanges? _heroAttrChanges;

    /// <summary>True while the training session is removing its monsters. Statistics are not recorded during this time.</summary>
    private bool IsClear;

    /// <summary>Whether the training conditions were modified, making the result unrepresentative of the hero's real strength.</summary>
    private bool IsReviseAttr;

    private BattleHero? MainActor => GetBattleScene()?.MainActor;

    /// <summary>Returns whether a monster was removed by the training session instead of being defeated.</summary>
    public bool IsSuperKillMonster(int entityId) => m_SuperKillList.Contains(entityId);

    /// <summary>Creates a training monster on the ground at the position of the hero. Returns null if its config or attributes are missing.</summary>
    public BattleMonster? CreateMonster(int monsterId, int attrGroupId, int lv, List<int> addBuffList)
    {
        if (MainActor is not { } hero || DataManager.GetContainer<MonstersConfig>().GetData(monsterId) is not { } config)
            return null;
        int attrId = MonsterUnitAttrsConfig.GetAttrId(DataManager.GetContainer<MonsterUnitAttrsConfig>().GetUnitAttrId(attrGroupId, lv));
        if (DataManager.GetContainer<UnitAttrsConfig>().GetData(attrId) == null)
            return null;

        var info = new MonsterInfo { ConfigId = monsterId, AttrId = attrId, BaseInfo = new EntityBaseInfo { Uid = (ulong)BattleHelper.GenBundleHash() } };
        var record = new LevelMonsterData(info, config) { ShowLevel = lv, ServerAttrId = attrId };
        var monster = hero.CurScene.CreateMonster(record, null, hero.GroundPosition, hero.GetRotation(), true);
        foreach (int buffId in addBuffList)
            if (buffId > 0)
                BuffControl.TryAddBuff(buffId, 0, 0, monster, monster, false, null);

        m_MonsterList.Add(monster.EntityIndex);
        GetTrainMonsterData(monster.EntityIndex);
        if (m_DataDic.Count > MaxMonsters)
            m_DataDic.Remove(m_DataDic.Min(entry => entry.Key));
        return monster;
    }

    /// <summary>Removes all enemies, including those summoned by training monsters.</summary>
    public void KillAllMonster()
    {
        IsClear = true;
        // A death can spawn other monsters, so repeat this until no enemy is left. The limit is for monsters that always spawn another one.
        for (int pass = 0; pass < MaxKillPasses && KillLivingEnemies(); pass++)
        {
        }
        m_MonsterList.Clear();
        IsClear = false;
    }

    /// <summary>Applies comma-separated attribute changes to the hero. They replace the previous changes.</summary>
    public void SetTrainHeroAttr(string? attrInfo)
    {
        IsReviseAttr = false;
        ClearHeroAttr();
        if (string.IsNullOrEmpty(attrInfo) || MainActor is not { } hero)
            return;
        IsReviseAttr = true;
        _heroAttrChanges = new HeroAttrChanges(hero);
        foreach (string changeText in attrInfo.Split(','))
            if (ParseAttrChange(changeText) is var (kind, field))
                _heroAttrChanges.AddPf((int)kind, field);
        _heroAttrChanges.ApplyChanges();
    }

    public void ClearHeroAttr()
    {
        _heroAttrChanges?.RevertChanges();
        _heroAttrChanges?.Dispose();
        _heroAttrChanges = null;
    }

    /// <summary>Parses an attribute change in the format "main type:sub type:value:bonus type". The caller must return the field to its pool.</summary>
    private static (ATTR_OVERLAY_TYPE Kind, PropertyField Field)? ParseAttrChange(string changeText)
    {
        if (changeText.Split(':') is not [var main, var sub, var amount, var kind])
            return null;
        float value = float.TryParse(amount, CultureInfo.InvariantCulture, out float parsed) && float.IsFinite(parsed) ? parsed : 0;
        return PropertyField.GetPropertyField(ParseIntOrZero(kind), ParseIntOrZero(main), ParseIntOrZero(sub), value) is { } field
            ? ((ATTR_OVERLAY_TYPE)ParseIntOrZero(kind), field)
            : null;

        static int ParseIntOrZero(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out int number) ? number : 0;
    }

    /// <summary>Kills all enemies that are alive now. Returns false if there are none.</summary>
    private bool KillLivingEnemies()
    {
        var enemies = GetBattleScene()?.GetAllMonster().FindAll(monster => monster.IsAlive() && monster.IsEnemy(MainActor)) ?? [];
        foreach (var monster in enemies)
        {
            m_SuperKillList.Add(monster.EntityIndex);
            if (monster.IsAlive())
                monster.ForceKill();
        }
        return enemies.Count > 0;
    }

    private static void ApplyMonsterAttrChanges(BattleMonster monster, ReadOnlySpan<string> changeTexts)
    {
        foreach (string changeText in changeTexts)
        {
            if (ParseAttrChange(changeText) is not var (kind, field))
                continue;
            if (field.key is { mainType: (int)BATTLE_ATTR_TYPE.HighAttr, subType: (int)BATTLE_HIGH_ATTR.MaxHp })
                ReduceInitialHp(monster, kind, field.value);
            else
                monster.Attr.Overlay(kind, field);
            ObjectPool<PropertyField>.Free(field);
        }
    }

    /// <summary>Lowers the current HP of a monster, but not its maximum HP.</summary>
    /// <param name="value">For RateAdd, the fraction of the HP to keep. For FixNumAdd, the amount of HP to remove.</param>
    private static void ReduceInitialHp(BattleMonster monster, ATTR_OVERLAY_TYPE kind, FFactor value)
    {
        FFactor maxHp = monster.Attr.GetMaxHpF();
        long hpLoss = kind switch
        {
            ATTR_OVERLAY_TYPE.RateAdd => (maxHp - maxHp * value).integer,
            ATTR_OVERLAY_TYPE.FixNumAdd => value.integer,
            _ => 0,
        };
        if (hpLoss == 0)
            return;
        if (monster.CanLockHp && (maxHp - hpLoss) / maxHp is var hpFraction && hpFraction < monster.LockHpLine)
            monster.SetCanLockHp(true, hpFraction);
        // The HP change must be forced, because a training buff can make the monster invulnerable.
        monster.Attr.ChangeHp(-hpLoss, monster.EntityIndex, new HPChangeInfo(HP_CHANGE_TYPE.Mechanism, 0, DAMAGE_TYPE.None), true, false, false);
    }

    /// <summary>The hero's attribute changes for the training session. They are stored so that they can be reverted.</summary>
    private sealed class HeroAttrChanges(BattleHero hero) : AttributeBonusSource(hero)
    {
        public void ApplyChanges() => ApplyBonuses();
        public void RevertChanges() => RemoveBonuses();
    }
}
