/*
 * Edits which skills a hero class has in its slots and stores the result per class. Show loads the
 * page of a class, adds default slots where a mode has none, and fills the rows for both modes;
 * all later edits work on that page object. Edits to chains, QTE slots and the mode are saved at
 * once, whereas skills typed into single slots stay in the items until the user applies them.
 * Saved skills reach the hero on the next reload. The panel also edits the pause settings of
 * skills, which the view stores.
 */
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;

namespace Frameward.App.Editor;

public partial class BattleEditorView
{
    /// <summary>
    /// The panel that assigns skills to slots. In group mode, each slot contains a chain of skills. In tiled mode, each slot contains a single skill.
    /// </summary>
    public sealed class SettingsGroup
    {
        /// <summary>
        /// The numbered slots only. AddDefaultSlotsIfEmpty adds one for the normal attack and one
        /// for dodging, which gives 6 and 14 slots.
        /// </summary>
        private const int GroupModeSlotCount = 4, TiledModeSlotCount = 12;
        /// <summary>
        /// In a QTE layout, the slot number follows this prefix in the names of the anchor objects.
        /// </summary>
        private const string QteAnchorPrefix = "Anchor_";

        internal readonly BattleEditorView parentView;
        /// <summary>
        /// m_GroupModeComboTemp is the row from which UpdateGroupItems clones the rows for the
        /// chains.
        /// </summary>
        private readonly SceneObject m_Obj, m_GroupModeObj, m_TiledModeObj, m_GroupModeComboTemp, m_SkillPausePanel;
        private readonly Toggle m_ToggleGroup, m_ToggleTiled;
        private readonly TextField m_TiledInput, m_TiledQteInput, m_AllSkillPauseInput;
        private readonly Label m_TiledSkillName;
        /// <summary>
        /// Grows to the largest number of slots shown so far. Rows that are not needed are hidden
        /// and reused later.
        /// </summary>
        private readonly List<SkillGroupItem> m_GroupItems = [];
        private readonly List<SkillTiledItem> m_TiledItems;
        /// <summary>
        /// The page being edited, for the class in m_JobId. Show replaces both together, because
        /// SaveSkillPage writes this page under that class id.
        /// </summary>
        private SkillSettingPage m_SkillPageData = new();
        private SkillGroupItem? m_CurrentSkillGroupItem;
        private int m_JobId;

        public SettingsGroup(BattleEditorView view, SceneObject panel)
        {
            (parentView, m_Obj) = (view, panel);
            (m_ToggleGroup, m_ToggleTiled) = (panel.GetRequired<Toggle>("Toggles/ToggleGroup"), panel.GetRequired<Toggle>("Toggles/ToggleTiled"));
            (m_GroupModeObj, m_TiledModeObj, m_SkillPausePanel) =
                (panel.GetRequired("GroupMode"), panel.GetRequired("TiledMode"), panel.GetRequired("SkillPausePanel"));
            m_GroupModeComboTemp = m_GroupModeObj.GetRequired("Scroll View/Viewport/Skill/SkillItem");
            (m_TiledInput, m_TiledQteInput) = (m_TiledModeObj.GetRequired<TextField>("InputValue"), m_TiledModeObj.GetRequired<TextField>("QteInput"));
            m_TiledSkillName = m_TiledModeObj.GetRequired<Label>("TextName");
            m_AllSkillPauseInput = m_SkillPausePanel.GetRequired<TextField>("AllPauseInput");
            // Slot ids follow the order of the child objects and start at 1. Children after the
            // twelfth are ignored.
            m_TiledItems = [.. m_TiledModeObj.GetRequired("Skills").Children.Take(TiledModeSlotCount)
                .Select((item, i) => new SkillTiledItem(this, item, i + 1))];
            BindControls();
        }

        /// <summary>
        /// The selected single-slot item, or null before the first selection. The view also reads
        /// it to decide which skill a pause setting belongs to.
        /// </summary>
        public SkillTiledItem? m_CurrentSelectItem { get; private set; }

        public void Show(int jobId)
        {
            m_Obj.Active = true;
            (m_JobId, m_SkillPageData) = (jobId, parentView.GetSkillPage(jobId));
            // Needs the new m_JobId, because the default normal attack depends on the class. Both
            // modes are filled, so that the user can switch between them.
            AddDefaultSlotsIfEmpty(m_SkillPageData.groups, GroupModeSlotCount);
            AddDefaultSlotsIfEmpty(m_SkillPageData.tiled, TiledModeSlotCount);
            m_TiledQteInput.Text = m_SkillPageData.tiledSingleQte ?? "";
            (m_SkillPageData.isGroup ? m_ToggleGroup : m_ToggleTiled).SetWithoutSignal(true);
            ShowMode(m_SkillPageData.isGroup);
            SaveSkillPage();
            UpdateGroupItems();
            ResetUngroupedSkillPanel();
        }

        public void Hide() => m_Obj.Active = false;

        /// <summary>Moves the selected skill within its chain by the given offset.</summary>
        public void OnMovePos(int index) => m_CurrentSkillGroupItem?.MoveSkillPos(index);

        public void SetSkillItemGroup(SkillGroupItem group)
        {
            // The old chain is cleared first, so selecting the same chain again leaves it
            // highlighted.
            m_CurrentSkillGroupItem?.SetHighlighted(false);
            m_CurrentSkillGroupItem = group;
            group.SetHighlighted(true);
        }

        internal void SaveSkillChain(int index, ComboSkillData slot)
        {
            // The index is the position in the list of chains, as passed to SetData, and not the
            // slot id.
            m_SkillPageData.groups[index] = slot;
            SaveSkillPageAndShowMessage();
        }

        internal void Select(SkillTiledItem item)
        {
            m_CurrentSelectItem = item;
            foreach (var other in m_TiledItems)
                other.SetSelect(other == item);
            // Reads the pause settings afresh, so selecting the same item again is also the way to
            // refresh the text after they change.
            parentView.ShowSkillPpauseFrameString(FormatSkillPauses(item.SkillId));
            RuntimeBattleEffectAttrData.selectSkillId = item.SkillId;
            m_TiledSkillName.Text = item.m_Name;
            m_TiledInput.Focus();
        }

        private void BindControls()
        {
            // Only one of the two toggles needs a handler, because they are mutually exclusive.
            m_ToggleGroup.Changed.Add(SetGroupMode);
            m_Obj.AddClickHandler("BtnOK", Hide);
            m_Obj.AddClickHandler("BtnReset", Reset);
            m_Obj.AddClickHandler("BtnSkillPause", OpenSkillPausePanel);
            m_SkillPausePanel.AddClickHandler("BtnApplyAllPause", ApplyAllSkillPauses);
            m_SkillPausePanel.AddClickHandler("BtnCloseAllPause", CloseSkillPausePanel);
            m_GroupModeObj.AddClickHandler("BtnLeft", () => OnMovePos(-1));
            m_GroupModeObj.AddClickHandler("BtnRight", () => OnMovePos(1));
            // "Refresh" only puts the typed skill into the selected item. "Apply" copies the
            // skills of the items to the page and saves it.
            m_TiledModeObj.AddClickHandler("BtnRefresh", AssignSkillFromInput);
            m_TiledModeObj.AddClickHandler("BtnApply", SaveUngroupedSkillSlots);
            m_TiledQteInput.Submitted.Add(AssignQteSkills);
        }

        private void SaveSkillPage() => BattleHelper.SaveEditorPrefsSkills(m_JobId, m_SkillPageData);

        private void SaveSkillPageAndShowMessage()
        {
            SaveSkillPage();
            parentView.ShowMessage("The skills will be applied on the next reload.");
        }

        private void SetGroupMode(bool isGroup)
        {
            // Must come before saving, because it writes the mode to the page.
            ShowMode(isGroup);
            SaveSkillPage();
        }

        /// <summary>
        /// Sets the mode in the page as well as the visible panel, so that the two cannot differ.
        /// </summary>
        private void ShowMode(bool isGroup) =>
            (m_SkillPageData.isGroup, m_GroupModeObj.Active, m_TiledModeObj.Active) = (isGroup, isGroup, !isGroup);

        private void Reset()
        {
            (m_SkillPageData.isGroup ? m_SkillPageData.groups : m_SkillPageData.tiled).Clear();
            SaveSkillPage();
            // Show fetches the page again and fills the empty list with defaults, so the cleared
            // page must be saved first.
            Show(m_JobId);
        }

        private void AddDefaultSlotsIfEmpty(List<ComboSkillData> slots, int count)
        {
            // Fills only a completely empty list. A single slot missing from an existing list is
            // not added again.
            if (slots.Count > 0)
                return;
            slots.Add(new ComboSkillData((int)SKILL_SLOT.Normal, GetNormalAttackId()));
            slots.AddRange(Enumerable.Range(1, count).Select(slotId => new ComboSkillData(slotId)));
            slots.Add(new ComboSkillData((int)SKILL_SLOT.Dodge));
        }

        /// <summary>Returns the id of the hero's basic attack. If the attack has levels, returns the id of level 1.</summary>
        private int GetNormalAttackId()
        {
            int id = DataManager.GetContainer<JobsConfig>().GetData(m_JobId)?.normalSkil ?? 0;
            // Skill levels are separate entries that refer to the base skill by initialId. For a
            // normal attack 1000, this returns 1001 if that skill has level 1 and initialId 1000,
            // and otherwise 1000.
            return GetSkill(id + 1) is { level: 1 } first && first.initialId == id ? first.id : id;
        }

        private void UpdateGroupItems()
        {
            var slots = m_SkillPageData.groups;
            // Creates only the missing rows. If 6 rows exist and the page has 5 slots, nothing is
            // created and the sixth row is hidden below.
            while (m_GroupItems.Count < slots.Count)
            {
                var row = m_GroupModeComboTemp.Clone(m_GroupModeComboTemp.Parent);
                row.Name = $"SkillItem{m_GroupItems.Count}";
                m_GroupItems.Add(new SkillGroupItem(this, row));
            }
            for (int i = 0; i < m_GroupItems.Count; i++)
            {
                if (i < slots.Count)
                    m_GroupItems[i].SetData(i, slots[i]);
                else
                    m_GroupItems[i].Hide();
            }
        }

        private void ResetUngroupedSkillPanel()
        {
            UpdateUngroupedSkillSlots();
            m_TiledSkillName.Text = m_TiledInput.Text = "";
        }

        private void UpdateUngroupedSkillSlots()
        {
            // If a slot occurs more than once, the last entry counts. Only the first skill of a
            // chain is shown, and a slot without an entry is looked up with skill id 0.
            foreach (var item in m_TiledItems)
                item.SetSkill(GetSkill(m_SkillPageData.tiled.FindLast(slot => slot.SoltId == item.m_SlotId)?.GetSkillIdByPhase(0) ?? 0));
        }

        private void AssignSkillFromInput()
        {
            if (m_CurrentSelectItem is not { } item || m_TiledInput.Text == "" || !parentView.TryParseIntegerOrShowError(m_TiledInput.Text, out int id))
                return;
            // For an unknown id, an error is shown and the item receives null. Nothing is saved
            // until the user applies the slots.
            item.SetSkill(parentView.FindSkillOrShowError(id));
            m_TiledSkillName.Text = item.m_Name;
        }

        private void SaveUngroupedSkillSlots()
        {
            var slots = m_SkillPageData.tiled;
            // Uses an index because entries are replaced during the loop, which a foreach over the
            // list would not allow.
            for (int i = 0; i < slots.Count; i++)
            {
                // Slots without an item on the panel keep their stored skill. Items whose slot is
                // not in the page are not added.
                if (m_TiledItems.Find(item => item.m_SlotId == slots[i].SoltId) is not { } item)
                    continue;
                slots[i] = new ComboSkillData(item.m_SlotId, item.SkillId);
                GameLog.LogFormat("Apply skill:{0} to slot:{1}", item.SkillId, item.m_SlotId);
            }
            SaveSkillPageAndShowMessage();
        }

        /// <summary>Assigns skills to QTE slots from a comma-separated list of "slot:skill" pairs. An empty string clears all QTE slots.</summary>
        private void AssignQteSkills(string text)
        {
            // Parsing comes first, so a number that is invalid leaves the page unchanged.
            if (ParseQteSkills(text) is not { } assigned)
                return;
            var slots = m_SkillPageData.tiled;
            // Stores the text as typed, including parts that were ignored, and Show displays it
            // again.
            m_SkillPageData.tiledSingleQte = text;
            // Only empty text removes slots. A shorter list leaves the slots it no longer mentions
            // as they are.
            if (text == "")
            {
                var qteSlots = FindQteSlots();
                slots.RemoveAll(slot => qteSlots.Contains(slot.SoltId));
            }
            foreach (var entry in assigned)
            {
                // Replaces the slot's first entry or adds a new one. If the text names a slot
                // twice, the later pair therefore wins.
                int index = slots.FindIndex(slot => slot.SoltId == entry.SoltId);
                if (index >= 0)
                    slots[index] = entry;
                else
                    slots.Add(entry);
            }
            SaveSkillPage();
            UpdateUngroupedSkillSlots(); // updates the displayed skills, because "Apply" saves them
        }

        /// <summary>Parses a list of "slot:skill" pairs. If an id is not an integer, shows an error and returns null.</summary>
        private List<ComboSkillData>? ParseQteSkills(string text)
        {
            List<ComboSkillData> assigned = [];
            foreach (string part in text.Split(',', StringSplitOptions.RemoveEmptyEntries))
            {
                // A part in the wrong format is skipped, while an invalid number rejects the whole
                // list. "3:500,4" assigns skill 500 to slot 3 and ignores "4".
                if (part.Split(':') is not [var slot, var skill])
                {
                    parentView.ShowError($"\"{part}\" was ignored. Use the format slot:skill.");
                    continue;
                }
                if (!parentView.TryParseIntegerOrShowError(slot, out int slotId) || !parentView.TryParseIntegerOrShowError(skill, out int skillId))
                    return null;
                // Only warns about an unknown skill. The pair is still assigned.
                parentView.FindSkillOrShowError(skillId);
                assigned.Add(new ComboSkillData(slotId, skillId));
            }
            return assigned;
        }

        /// <summary>Returns the skill slots that have a button position in the QTE layout of the hero's current class.</summary>
        private List<int> FindQteSlots()
        {
            List<int> slots = [];
            // Without a layout for the class, the result is empty and the caller removes no slots.
            if (ResourcesManager.Instance.LoadInternalAsset<Prefab>($"{ResourceDefine.UI_VIEW_COMPONENT}/Qte_{m_JobId}_t")?.Instantiate(null) is not { } layout)
                return slots;
            foreach (var child in layout.Children)
                if (child.Name.Contains(QteAnchorPrefix) && parentView.TryParseIntegerOrShowError(child.Name.Replace(QteAnchorPrefix, ""), out int slotId))
                    slots.Add(slotId);
            // The layout was instantiated only to read the names of its children.
            layout.DestroyNow();
            return slots;
        }

        private void OpenSkillPausePanel()
        {
            m_SkillPausePanel.Active = true;
            // Rebuilt from the current settings on each opening, so text that was typed but not
            // applied is discarded.
            m_AllSkillPauseInput.Text = UpdateSkillPauseText();
            m_AllSkillPauseInput.Focus();
        }

        private void ApplyAllSkillPauses()
        {
            if (parentView.TryReplaceAllSkillPauses(m_AllSkillPauseInput.Text))
                m_AllSkillPauseInput.Text = UpdateSkillPauseText();
        }

        private void CloseSkillPausePanel()
        {
            m_SkillPausePanel.Active = false;
            // Refreshes the pause text of the selected skill. This is limited to tiled mode,
            // because Select also moves the focus to a field of that panel.
            if (m_CurrentSelectItem != null && m_TiledModeObj.Active)
                Select(m_CurrentSelectItem);
        }
    }
}
