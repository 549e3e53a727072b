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

// The training's monsters, and the changes that the player makes to their attributes and to its hero's.
public partial class TrainBattle
{
    private const int MaxMonsters = 5;

    /// <summary>The entity ids of the training monsters that live.</summary>
    private readonly List<int> m_MonsterList = [];

    private readonly List<int> m_SuperKillList = [];
    private List<int> m_MonsterAddBuffList = [];
    private HeroAttrChanges? _heroAttrChanges;

    /// <summary>The ground is removing its monsters, which counts for nothing.</summary>
    private bool IsClear;

    /// <summary>The result does not show what the hero can do by itself.</summary>
    private bool IsReviseAttr;

    private BattleHero? MainActor => GetBattleScene()?.MainActor;

    /// <summary>Whether the ground itself has struck this monster down, which leaves its death out.</summary>
    public bool IsSuperKillMonster(int entityId) => m_SuperKillList.Contains(entityId);

    /// <summary>A training monster where the hero stands; null when one of its rows is missing.</summary>
    public BattleMonster? CreateMonster(int monsterId, int attrGroupId, int lv, List<int> addBuffList)
    {
        if (MainActor is not { } hero || DataManager.GetContainer<MonstersConfig>().GetData(monsterId) is not { } config)
            return null;
        int attrId = MonsterUnitAttrsConfig.GetAttrId(DataManager.GetContainer<MonsterUnitAttrsConfig>().GetUnitAttrId(attrGroupId, lv));
        if (DataManager.GetContainer<UnitAttrsConfig>().GetData(attrId) == null)
            return null;

        var info = new MonsterInfo { ConfigId = monsterId, AttrId = attrId, BaseInfo = new EntityBaseInfo { Uid = (ulong)BattleHelper.GenBundleHash() } };
        var record = new LevelMonsterData(info, config) { ShowLevel = lv, ServerAttrId = attrId };
        var monster = hero.CurScene.CreateMonster(record, null, hero.GetPosition(), hero.GetRotation(), true);
        foreach (int buffId in addBuffList)
            if (buffId > 0)
                BuffControl.TryAddBuff(buffId, 0, 0, monster, monster, false, null);

        m_MonsterList.Add(monster.EntityIndex);
        GetTrainMonsterData(monster.EntityIndex);
        if (m_DataDic.Count > MaxMonsters)
            m_DataDic.Remove(m_DataDic.Min(entry => entry.Key));
        return monster;
    }

    /// <summary>Removes every enemy, also those that the training monsters have called.</summary>
    public void KillAllMonster()
    {
        IsClear = true;
        // A copy: a death may call up others.
        foreach (var monster in GetBattleScene()?.GetAllMonster().ToArray() ?? [])
        {
            if (!monster.IsAlive() || !monster.IsEnemy(MainActor))
                continue;
            m_SuperKillList.Add(monster.EntityIndex);
            monster.ForceKill();
        }
        m_MonsterList.Clear();
        IsClear = false;
    }

    /// <summary>Puts changes, with commas between them, in the place of those that the hero has.</summary>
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
        _heroAttrChanges?.RemoveChanges();
        _heroAttrChanges?.Dispose();
        _heroAttrChanges = null;
    }

    /// <summary>A change is "main type:sub type:value:kind of addition"; a part that is no number counts as 0. The field is pooled.</summary>
    private static (ATTR_OVERLAY_TYPE Kind, PropertyField Field)? ParseAttrChange(string changeText)
    {
        if (changeText.Split(':') is not [var main, var sub, var amount, var kind])
            return null;
        float value = float.TryParse(amount, CultureInfo.InvariantCulture, out float parsed) && float.IsFinite(parsed) ? parsed : 0;
        return PropertyField.GetPropertyField(ParseInt(kind), ParseInt(main), ParseInt(sub), value) is { } field ? ((ATTR_OVERLAY_TYPE)ParseInt(kind), field)
            : null;

        static int ParseInt(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out int number) ? number : 0;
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

    /// <summary>Max HP stay as they are: a rate is the share of them that the monster keeps, a fixed amount what it lacks.</summary>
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
        // Forced, since a monster cannot be damaged while it appears.
        monster.Attr.ChangeHp(-hpLoss, monster.EntityIndex, new HPChangeInfo(HP_CHANGE_TYPE.Mechanism, 0, DAMAGE_TYPE.None), true, false, false);
    }

    /// <summary>What the player has added to its hero, kept so that it can be taken back.</summary>
    private sealed class HeroAttrChanges(BattleHero hero) : WearableAttributeSource(hero)
    {
        public void ApplyChanges() => ApplyFields();
        public void RemoveChanges() => RemoveFields();
    }
}
