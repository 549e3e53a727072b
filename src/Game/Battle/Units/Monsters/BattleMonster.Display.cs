/*
 * Controls how a monster looks and sounds: its name, affix and HP displays, floor effect, shadow,
 * boss bar and audio. The level prefix and affix names are gathered first into shared fields, from
 * which UpdateNameHud, UpdateCamp and ResetNameFormat build the displayed text through FormatName.
 * Most choices depend on the monster type, the configuration and whether the monster counts as
 * friendly to the local player. DisposeVisuals ends what outlives a single call, namely the
 * delayed sound timer and the floor effect.
 */
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Units.Monsters;

// Display and sounds of a monster.
public partial class BattleMonster
{
    private const int FriendlyHpColorId = 2;

    private readonly List<string> m_wordsName = [];
    /// <summary>
    /// Floor effect of the name prefix; null if the prefix has none or the visuals were disposed.
    /// </summary>
    private SceneObject? m_WordsEff;
    private string m_PreName = "";
    private string? m_PreNameColorFormat;
    /// <summary>
    /// Colour format in use, with {0} where the text goes. UpdateNameHud fills it only while it is
    /// null, so the prefix must be read before that for its colour to count; UpdateCamp overwrites
    /// it.
    /// </summary>
    private string? m_CurNameColorFormat;
    private string? _soundTimerName;

    /// <summary>Abilities that have an icon on the boss panel, as values of <see cref="UNIT_ABILITY_TYPE"/>.</summary>
    public IReadOnlyList<int> m_EnableAbilityList => Config.enableAbyDisLists ?? [];

    internal override bool IsVisibleToLocalPlayer => base.IsVisibleToLocalPlayer && CurScene.CheckMonsterVisible(this) && IsJobSummonEnable;

    private protected override bool IsHudVisible => !IsHiddenByInvisibility && CurScene.CheckMonsterVisible(this)
        // The setting that hides summons also hides their HUDs, except in rooms that show and hide units by scene layer.
        && (CurScene.SenceLayerVisibleActive || IsJobSummonEnable);

    /// <summary>
    /// The result is used as permission to show the monster: true keeps it visible, whatever the
    /// method's name suggests.
    /// </summary>
    private bool IsJobSummonEnable => BattleQualitySetting.JobSummonDisEnable(this);

    private static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;
    /// <summary>
    /// False for invisible monsters and while there is no local player camp.
    /// </summary>
    private bool IsShownAsFriendly => monsterType != MONSTER_TYPE.Invisible && CurScene.LocalPlayerCamp is { } own && IsFriend(own);

    public static string GetLocalizedName(MonsterConfig config) => LanguagesConfig.Localize(config.name);

    /// <summary>Returns the monster's display name with colour markup.</summary>
    public string GetName() => FormatName(GetLocalizedName(_currentAppearance), ShowLevel, m_CurNameColorFormat);

    /// <summary>Returns whether this is a non-boss monster with a boss HP bar.</summary>
    public bool IsNonBossWithBossBar() => monsterType != MONSTER_TYPE.Boss && (HpStyle == BattleHpStyle.Boss || IsDrangonConferenceMain());

    /// <summary>Returns the folder of the animation clips for the monster's current appearance.</summary>
    public override string GetBaseAnimClipPath() => _currentAppearance.aniClipPath ?? "";

    /// <summary>Returns the path of the clip for an animation state, including its folder.</summary>
    public override string? GetBaseAnimClipName(string aniState) => GetMonsterClipPath(_currentAppearance, Config.birthAnim, aniState);

    public void UpdateNameHud()
    {
        // Ordinary monsters get a name only if they have an affix or are friendly.
        // Config.isHidehud overrides all of these reasons.
        bool isImportant = monsterType is MONSTER_TYPE.Elite or MONSTER_TYPE.Boss or MONSTER_TYPE.Summon || m_wordsName.Count > 0;
        if (Config.isHidehud || !isImportant && !IsShownAsFriendly)
        {
            SetHudVisible(HUD_TYPE.Name, false);
            SetHudVisible(HUD_TYPE.Word, false);
            return;
        }
        if (GetHud<UnitNameHud>(HUD_TYPE.Name) is { } name)
        {
            m_CurNameColorFormat ??= GetNameColorFormat(); // summons already have the ally colour from UpdateCamp
            name.SetText(GetName());
            name.SetActive(true);
        }
        if (m_wordsName.Count > 0 && GetHud<UnitWordHud>(HUD_TYPE.Word) is { } words)
        {
            words.SetWords(m_wordsName);
            words.SetActive(true);
        }
    }

    public void ResetNameFormat(string name)
    {
        // Changes only a name that is already showing, so a hidden name is not revealed by a
        // change of appearance.
        if (GetHud<UnitNameHud>(HUD_TYPE.Name) is { IsActive: true } hud)
            hud.SetText(FormatName(name, ShowLevel, m_CurNameColorFormat));
    }

    /// <summary>Shows the name and HP bar of a friendly summon in the ally colours.</summary>
    public void UpdateCamp()
    {
        if (!IsShownAsFriendly)
            return;
        var (name, hp) = (GetHud<UnitNameHud>(HUD_TYPE.Name), GetHud<UnitHpHud>(HUD_TYPE.HP));
        if (Config.isHidehud)
        {
            DisableHud(name);
            DisableHud(hp);
            return;
        }
        // Assigned outright, so the ally colour replaces even a prefix colour that was chosen
        // earlier.
        m_CurNameColorFormat = Global.friendlyNameColor;
        name?.SetText(GetName());
        name?.SetActive(true);
        hp?.SetColor(FriendlyHpColorId);
        ShowHudWithoutAutoHide(hp);
    }

    /// <summary>Updates the visibility of the monster and of the effect on the floor below it.</summary>
    public override void CheckVisibleInScene()
    {
        base.CheckVisibleInScene();
        // The effect follows the shadow's visibility if there is a shadow. Summons and invisible
        // monsters get none from AddShadow, so the avatar decides for them.
        SetFloorEffectVisible(m_WordsEff, m_Shadow == null ? Avatar.IsShow : IsShadowVisible);
    }

    public override void OnAbilityChange(UNIT_ABILITY_TYPE ability, bool isEnable)
    {
        base.OnAbilityChange(ability, isEnable);
        // There is nothing to redraw while the battle view is not shown, or for an ability that
        // has no icon in the configuration.
        if (BattleView.IsShown && BattleHelper.GetArrayIndex(monsterData?.config.enableAbyDisLists, (int)ability) >= 0)
            BattleView.Ornament.SetBossStyleAbilityImg(this, (int)ability, isEnable);
    }

    public override void AddShadow()
    {
        if (monsterType is MONSTER_TYPE.Summon or MONSTER_TYPE.Invisible)
            return;
        // The shadow is spawned once. Later calls only read the offset again and pass it on
        // through the base method.
        if (m_Shadow == null)
        {
            if (Config.shadowScale is { } scale)
                m_ShadowScale = new Vec3(scale.x, scale.y, scale.z);
            m_Shadow = SpawnShadow(string.IsNullOrEmpty(Config.shadowRes) ? "EF_Common_JDGQ_1" : Config.shadowRes);
        }
        if (Config.shadowOffset is { } offset)
            m_ShdowOffset = new Vec3(offset.x, offset.y, offset.z);
        base.AddShadow();
    }

    public override void UpdatePositionGraphic(float lerpValue)
    {
        base.UpdatePositionGraphic(lerpValue);
        MoveEffectToFloor(m_WordsEff);
    }

    public override void PlayHurtSound() => PlaySound(Config.hurtSoundId, 0);

    /// <summary>
    /// Accepts null, as the monster may lack this HUD; the null-conditional assignments then do
    /// nothing.
    /// </summary>
    private static void DisableHud(UnitHud? hud)
    {
        hud?.SetActive(false);
        hud?.m_CanShow = false;
    }

    private static void ShowHudWithoutAutoHide(UnitHpHud? hud)
    {
        hud?.m_IsAutoHide = false;
        hud?.SetActive(true);
    }

    /// <summary>
    /// With the label "Lv.", level 12, prefix "Dire " and name "Wolf", the text is "Lv.12. Dire
    /// Wolf", and the format "[{0}]" makes it "[Lv.12. Dire Wolf]". In a Cindral level, the label
    /// and number are left out. An empty format returns the text without colour.
    /// </summary>
    private string FormatName(string name, int level, string? colorFormat)
    {
        string text = IsCindralLevel() ? m_PreName + name
            : $"{LanguagesConfig.Localize(nameof(LocalizationKey.UI_SkillLeanText15))}{level}. {m_PreName}{name}";
        return string.IsNullOrEmpty(colorFormat) ? text : colorFormat.Replace("{0}", text);
    }

    /// <summary>
    /// The prefix colour comes first, then the ally colour, then the colour of the monster type.
    /// Null means no colour markup.
    /// </summary>
    private string? GetNameColorFormat()
    {
        if (!string.IsNullOrEmpty(m_PreNameColorFormat))
            return m_PreNameColorFormat;
        if (IsShownAsFriendly)
            return Global.friendlyNameColor;
        return monsterType switch
        {
            MONSTER_TYPE.Elite => Global.eliteNameColor,
            MONSTER_TYPE.Boss => Global.bossNameColor,
            _ => null,
        };
    }

    private void SetHpHud()
    {
        if (GetHud<UnitHpHud>(HUD_TYPE.HP) is not { } hud)
            return;
        // Invisible monsters ignore isHidehud: their HP bar is off unless isAlwaysOnHp is set.
        if (monsterType == MONSTER_TYPE.Invisible ? !Config.isAlwaysOnHp : Config.isHidehud)
        {
            DisableHud(hud);
            return;
        }
        if (IsShownAsFriendly)
            hud.SetColor(FriendlyHpColorId);
        // Friendly monsters and those with isAlwaysOnHp show the bar at once. For the rest only
        // auto-hiding is set: off for elites and bosses, on for others.
        if (IsShownAsFriendly || Config.isAlwaysOnHp)
            ShowHudWithoutAutoHide(hud);
        else
            hud.m_IsAutoHide = monsterType is not (MONSTER_TYPE.Elite or MONSTER_TYPE.Boss);
    }

    private void ResetHudHeight()
    {
        // Zero means that the HUD manager keeps its own height.
        if (Config.hpHudMaxY != 0)
            HudManager.m_HudMaxY = Config.hpHudMaxY;
    }

    private void AddAffixName(BuffConfig buff)
    {
        // A buff without a name adds no entry, so it does not make the monster important enough to
        // show its name.
        if (!string.IsNullOrEmpty(buff.name))
            m_wordsName.Add(LanguagesConfig.Localize(buff.name));
    }

    /// <summary>Adds the monster's prefix to its displayed name and spawns the ground effect that belongs to the prefix.</summary>
    private void ApplyNamePrefixAndEffect()
    {
        // Without a prefix id, or with a prefix that has no name, the colour and effect are
        // skipped as well.
        if (Config.word == 0 || DataManager.GetContainer<BattlePrewordsConfig>().GetData(Config.word) is not { name.Length: > 0 } word)
            return;
        m_PreName = LanguagesConfig.Localize(word.name);
        m_PreNameColorFormat = word.color;
        // Keeps a second call from spawning another effect over the one that is already held.
        if (m_WordsEff != null || string.IsNullOrEmpty(word.eff))
            return;
        m_WordsEff = BattleView.Effects.SpawnEffect(word.eff, Avatar.m_RootTransform, true, 0);
        // Matches the size of the shadow, or the stored shadow scale if no shadow has been
        // spawned.
        m_WordsEff?.Scale = m_Shadow?.Scale ?? m_ShadowScale;
    }

    private void UpdateHudForAppearance(MonsterConfig appearance)
    {
        // A model without a Node_Head leaves the HUD following its previous transform.
        if (EffectDot.GetDotTrans(Avatar.m_ModelObj, "Node_Head") is { } head)
            HudManager.m_FollowTrans = head;
        // Only the text is replaced; the level, prefix and colour stay those of the monster.
        ResetNameFormat(GetLocalizedName(appearance));
        BattleView.Ornament.MonsterAvatarChange(this);
    }

    private void PlaySpawnCameraAnimationAndSound()
    {
        if (!string.IsNullOrEmpty(Config.birthCameraAnim))
            BattleView.Camera.PlayCameraAnimation(Config.birthCameraAnim, true);
        PlayBirthAudio();
    }

    /// <summary>Shows the off-screen marker and the boss HP bar again. Both are removed when a monster dies.</summary>
    internal void RestoreMarkerAndBossBar()
    {
        BattleScene.AddOffScreenEnemyMarker(this);
        BattleView.Ornament.ShowBossInfo(EntityIndex); // has no effect if the monster has no boss bar
    }

    private void HideBossInfoAndPlayDeathEffect(bool wasLastBoss)
    {
        var ornament = BattleView.Ornament;
        if (monsterType == MONSTER_TYPE.Boss || IsNonBossWithBossBar())
            ornament.HideBossInfo(EntityIndex);
        if (monsterType == MONSTER_TYPE.Elite && BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.INSTANCE_76)
            ornament.RemoveBossInfo(EntityIndex);
        // The death of the last boss clears the whole boss display: training battles remove the
        // entries, other battles hide them.
        if (wasLastBoss && ClientPlayer.BattleType == BATTLE_TYPE.Train)
            ornament.RemoveAllBossInfo();
        else if (wasLastBoss)
            ornament.HideAllBossInfo();
        // The common death effect is spawned at the monster's position. Bosses, summons and
        // invisible monsters do not get it.
        if (monsterType is not (MONSTER_TYPE.Boss or MONSTER_TYPE.Summon or MONSTER_TYPE.Invisible) && Global.commonDeathEffect is { Length: > 0 } effect)
            BattleView.Effects.SpawnEffect(EntityIndex, effect, m_Position.vector3, false);
    }

    /// <summary>Spawns the visual effects of the regions that the monster has just triggered.</summary>
    private void ShowRegionEffects()
    {
        foreach (var info in m_TriggerRegionInfos)
            if (info.isTrigger && info.type != LevelSceneRegionTriggerType.Nothing)
                ShowEffect(info.triggerEffect);
    }

    private void ShowEffect(string? effect)
    {
        // Uses the model as the effect's transform, or the avatar's root while there is no model.
        if (!string.IsNullOrEmpty(effect))
            BattleView.Effects.SpawnEffect(effect, Avatar.m_ModelObj ?? Avatar.m_RootTransform, false, 0);
    }

    /// <summary>
    /// A missing sound entry becomes id 0, which PlaySound ignores.
    /// </summary>
    private void PlayBirthAudio() => PlaySound(Config.birthSoundId?.id ?? 0, Config.birthSoundId?.startTime ?? 0);
    private void PlayDeadAudio() => PlaySound(Config.deathSoundId?.id ?? 0, Config.deathSoundId?.startTime ?? 0);

    private void PlaySound(int id, int delay)
    {
        if (id == 0 || !BattleView.IsShown)
            return;
        if (delay == 0)
            PlayAudio(id, Avatar.m_RootTransform);
        else
            PlaySoundDelayed(id, delay);
    }

    /// <summary>
    /// The timer name contains the entity index, so each monster has its own, and it is stored so
    /// that DisposeVisuals can cancel the timer. Delayed birth and death sounds share this name.
    /// </summary>
    private void PlaySoundDelayed(int id, int delay) =>
        BTimerManager.Instance.AddLogicTimer(_soundTimerName ??= "BirthAudio_" + EntityIndex, FFactor.one * delay, () => PlayAudio(id, Avatar.m_RootTransform));

    private void DisposeVisuals()
    {
        // The name is null if no sound was ever delayed, and then there is no timer to destroy.
        if (_soundTimerName != null)
            BTimerManager.Instance.Destroy(_soundTimerName);
        if (m_WordsEff != null)
            BattleView.Effects.Release(m_WordsEff);
        // Cleared so that a repeated call does not release the effect twice.
        m_WordsEff = null;
    }
}
