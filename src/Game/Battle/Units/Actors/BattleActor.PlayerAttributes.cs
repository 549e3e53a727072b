using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Players;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Units;

// Attributes that an actor gets from the player's data.
public partial class BattleActor
{
    /// <summary>
    /// Adds the attributes from the player's data to the actor, and preserves its HP percentage. Does not remove previously added attributes, so call
    /// BattleUnitData.ResetAttr before calling this method again.
    /// </summary>
    public virtual void ResetData(PlayerData data, bool init, bool isRebirth)
    {
        if (UnitData.Attr is not { } attributes)
            return;
        var lastMaxHp = attributes.GetMaxHpF();
        DisposeEquipmentAndTitle();
        attributes.ResetLevel(data.RoleLevel);
        List<BattleEquip> equips = data.Equips.ConvertAll(equip => new BattleEquip(this, equip));
        Weapon = equips.FindLast(equip => equip.IsWeapon); // bonus effects can require a weapon type, so set the weapon before adding any
        EquipTitle(data.Title, isRebirth);
        foreach (int id in data.InspireItems)
            AddAttributeEntries(DataManager.GetContainer<ItemsConfig>().GetData(id)?.inspireAttrs, true, default, LeagueWeekAttrDisType.None);
        foreach (var equip in equips)
            AddEquipment(equip, isRebirth);
        AddScaledAttributes(data.PetData?.equipAttrList, LeagueWeekAttrDisType.Pet);
        AddRankAndGuildAttributes(data);
        AddOutfitAttributes(data);
        AddMiscPlayerAttributes(data);
        ResetWeaponAvatar();
        attributes.RefreshMaxHP(lastMaxHp);
    }

    /// <summary>Adds the attributes of the <see cref="EquipAttrConfig"/> with the given id.</summary>
    /// <param name="isDiscount">If true, adds both flat and percentage values as bonuses. If false, adds the flat values to the base attributes and ignores the
    /// percentage values.</param>
    public void AddProperty(int equipAttrId, bool isDiscount, FFactor rate = default, LeagueWeekAttrDisType leagueWeekAttrDisType = default) =>
        AddAttributeEntries(EquipAttrsConfig.GetEntries(equipAttrId), isDiscount, rate, leagueWeekAttrDisType);

    public void AddProperty(List<int>? attrList, bool isDiscount)
    {
        if (attrList == null)
            return;
        foreach (int id in attrList)
            AddProperty(id, isDiscount);
    }

    public void AddProperty(int numType, PropertyField pf, bool isDiscount, FFactor rate = default)
    {
        if (rate.den != 0)
            pf.value *= rate;
        if (isDiscount)
            UnitData.Attr?.Overlay((ATTR_OVERLAY_TYPE)numType, pf);
        else if ((ATTR_OVERLAY_TYPE)numType == ATTR_OVERLAY_TYPE.FixNumAdd)
            UnitData.Attr?.OverlayOriginFix(pf.key.mainType, pf.key.subType, pf.value);
    }

    /// <summary>Adds the flat values of the <see cref="EquipAttrConfig"/> with the given id to the base values.</summary>
    public void CindralAddEquipAttr(int id) => AddProperty(id, false);

    protected void AddEquipment(BattleEquip equip, bool isRebirth)
    {
        equip.PutOn(isRebirth);
        Equips.Add(equip);
        if (equip.EquipConfig.equipHoly)
            HolyEquipCount++;
    }

    private void EquipTitle(int titleId, bool isRebirth)
    {
        if (titleId == 0)
            return;
        Title = new BattleTitle(this, titleId);
        Title.PutOn(isRebirth);
    }

    private void AddAttributeEntries(AttrEntry[]? entries, bool isDiscount, FFactor rate, LeagueWeekAttrDisType kind)
    {
        foreach (var entry in entries ?? [])
        {
            if (entry.CreateField() is not { } field)
                continue;
            bool isExempt = kind == LeagueWeekAttrDisType.HeartSource && BattleManager.Instance.IsContainsAttributes(entry.mainType, entry.subType);
            AddProperty(entry.numType, field, isDiscount, isExempt ? default : rate);
            ObjectPool<PropertyField>.Free(field);
        }
    }

    private void AddScaledAttributes(List<int>? ids, LeagueWeekAttrDisType kind)
    {
        foreach (int id in ids ?? [])
            AddScaledAttributes(id, kind);
    }

    private void AddScaledAttributes(int id, LeagueWeekAttrDisType kind) => AddProperty(id, true, BattleManager.Instance.GetRankWeekAttrDis(kind), kind);

    private void AddRankAndGuildAttributes(PlayerData data)
    {
        AddProperty(data.MilitaryConfig?.basicAttr ?? 0, true);
        foreach (var enhancement in data.GuildGConfigList)
            AddProperty(enhancement.value, true);
        foreach (var enhancement in data.GuildPConfigList)
            AddProperty(enhancement.value, true);
    }

    private void AddOutfitAttributes(PlayerData data)
    {
        if (data.Fashions.Count == 0)
            return;
        foreach (var fashion in data.Fashions)
        {
            AddScaledAttributes(fashion.Config?.basicAttr ?? 0, LeagueWeekAttrDisType.Fashion);
            AddScaledAttributes(fashion.FashionSlotAttrs, LeagueWeekAttrDisType.Fashion);
        }
        foreach (var (suitId, pieces) in data.FashionSuitList)
            foreach (var bonus in DataManager.GetContainer<FashionSuitsConfig>().GetData(suitId)?.basicAttrs ?? [])
                if (bonus.num <= pieces)
                    AddScaledAttributes(bonus.attrId, LeagueWeekAttrDisType.Fashion);
    }

    /// <summary>Adds the player's attributes from various other sources, such as temporary equipment and artifacts.</summary>
    private void AddMiscPlayerAttributes(PlayerData data)
    {
        if (data.LizhanScore > 0)
            AddProperty(DataManager.GetContainer<TempEquitAttrsConfig>().GetAttr(data.LizhanScore), true);
        foreach (var appearance in data.AppearFashionList)
            AddProperty(appearance.attrs, !ClientPlayer.IsPvp);
        AddProperty(data.MysteryAttrList, true);
        AddProperty(data.AppearanceComponentAttrList, true);
        AddProperty(data.EquipGrowthResonanceAttrList, true);
        AddProperty(data.PeakLevelAttrList, true);
        foreach (var (numType, field) in data.ListArtifactInspireAttr)
            AddProperty(numType, field, true);
        AddScaledAttributes(data.HeartSourceSuitAttrList, LeagueWeekAttrDisType.HeartSource);
    }
}
