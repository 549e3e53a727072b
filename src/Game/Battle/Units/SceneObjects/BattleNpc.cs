using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Units.SceneObjects;

/// <summary>A non-combat character or object that heroes can interact with, such as a merchant or a wishing well.</summary>
public sealed class BattleNpc : BattleInteractable
{
    private const int BubbleDurationMs = 3000;

    private readonly SceneObject? m_BindRoot;
    private readonly SceneObject? m_NameHud;
    private readonly SceneObject? m_BubbleHud;

    /// <param name="data">The NPC's level data.</param>
    /// <param name="parent">The object to attach the NPC to, or null for none.</param>
    public BattleNpc(LevelNPCData data, SceneObject? parent)
    {
        NpcData = data;
        InitEntity(ENTITY_TYPE.NPC, data.uid, data, data.triggerSize, parent);
        if (data.config is not { resId.Length: > 0 } config)
            return;

        LoadModel(config.resId);
        if (!string.IsNullOrEmpty(config.aniRes))
            RefreshAnimator(config.aniRes, config.defaultAni, config.interAni, config.afterAni);
        m_BindRoot = Model.GetChildWithName("Node_Head");
        m_NameHud = CreateHud("NpcBattleHud");
        SetHudName(LanguagesConfig.Localize(config.charName));
        if (FunctionType == NPCFuncType.GreedCorridorGrimReaper)
        {
            m_BubbleHud = CreateHud("GreedBubbleHud");
            SetBubbleVisible(false);
        }
        else if (FunctionType == NPCFuncType.CloisterOfGreedChest)
        {
            SetNpcDefaultHudName();
        }
    }

    public LevelNPCData NpcData { get; }

    private NPCFuncType FunctionType => (NPCFuncType)(NpcData.config?.functionType ?? 0);
    private string BubbleTimerName => "NpcBubble_" + EntityIndex;

    public override void EndCreate()
    {
        if (FunctionType == NPCFuncType.CloisterOfGreedChest)
            GameLuaBridge.SetGreedChestBox(EntityIndex);
    }

    /// <summary>Records that a hero is close enough to interact. If the NPC is a wishing well, also shows a prompt.</summary>
    public void ShowTips()
    {
        IsTipping = true;
        if (FunctionType == NPCFuncType.WishingPool)
            GameLuaBridge.BattleViewShowInteractionKeyTip(m_BindRoot ?? Root, InteractionPromptType);
    }

    /// <summary>Records that the hero has moved away. If the NPC is a wishing well, also hides the prompt.</summary>
    public void CloseTips()
    {
        IsTipping = false;
        if (FunctionType == NPCFuncType.WishingPool)
            GameLuaBridge.BattleViewHideInteractionKeyTip();
    }

    /// <summary>Returns whether the NPC can be used again. Currently always true, because no interaction limits are loaded.</summary>
    public bool CanInteractive()
    {
        if (NpcData.funparamConfig == null || NpcData.interactivedCount < NpcData.maxInteractiveCount)
            return true;
        GameLog.LogError("Interactive Count is Full");
        return false;
    }

    /// <summary>Unused. Increments the number of interactions with the NPC.</summary>
    public void Interactived() => NpcData.SetInteractived();
    /// <summary>Unused. Marks the NPC's item as bought, which has no effect.</summary>
    public void Bought() => NpcData.SetBought(true);

    public void SetHudName(string content)
    {
        if (m_NameHud.GetChildWithName("Name")?.Get<Label>() is not { } label)
            return;
        label.Text = content;
        m_NameHud!.Active = true;
    }

    /// <summary>Shows the text "0/limit" above the reward chest of an endless battle. The limit is the end of the range that contains the greed value 1.</summary>
    public void SetNpcDefaultHudName()
    {
        if (DataManager.GetContainer<GreedWindingsConfig>().GetData(1) is { } first)
            SetHudName("0/" + first.maxGreed);
        else if (m_BubbleHud != null)
            m_NameHud?.Active = false;
    }

    /// <summary>Briefly shows localized text in a speech bubble.</summary>
    public void RefreshNpcBubbleTxt(string? language)
    {
        if (m_BubbleHud == null)
            return;
        // Activate the bubble first, because the search for its label ignores inactive objects.
        SetBubbleVisible(true);
        m_BubbleHud.GetChildWithName("lab_talk")?.Get<Label>()?.Text = LanguagesConfig.Localize(language);
        BTimerManager.Instance.Destroy(BubbleTimerName);
        BTimerManager.Instance.AddLogicTimer(BubbleTimerName, new FFactor(BubbleDurationMs, 1), () => SetBubbleVisible(false));
    }

    public override void Dispose()
    {
        BTimerManager.Instance.Destroy(BubbleTimerName);
        m_NameHud?.Destroy();
        m_BubbleHud?.Destroy();
        base.Dispose();
    }

    /// <summary>Shows or hides the speech bubble. The NPC's name is hidden while the bubble is visible.</summary>
    private void SetBubbleVisible(bool isVisible)
    {
        m_BubbleHud?.Active = isVisible;
        m_NameHud?.Active = !isVisible;
    }

    /// <summary>Creates a HUD element above the character. It is drawn behind the rest of the UI.</summary>
    private SceneObject? CreateHud(string name)
    {
        if (ResourcesManager.Instance.LoadUI(name)?.Instantiate() is not { } hud)
            return null;
        hud.SetParent(World.Find("UI/UIRoot") ?? Root, index: 0);
        hud.GetOrAdd<FollowTarget>().Target = m_BindRoot ?? Root;
        return hud;
    }
}
