/*
 * Displays and edits the skills in skill slots, either as tiles with one skill each or as rows
 * with a chain of up to four. A row keeps a working copy of its chain: SetData fills it, the
 * toggles pick a phase, the refresh button writes the typed id into that phase, and Apply turns
 * the copy into a new ComboSkillData for the SettingsGroup to save. SetData must run before Apply,
 * because it supplies the row index and slot id used for saving.
 */
using Frameward.Game.Battle.Skills;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.App.Editor;

public partial class BattleEditorView
{
    /// <summary>A skill slot in the tiled layout of the editor. In this layout, each slot holds a single skill instead of a skill chain.</summary>
    public sealed class SkillTiledItem
    {
        public readonly int m_SlotId;

        private readonly Image m_SkillIcon;
        private readonly SceneObject m_Select;
        private SkillConfig? m_SkillConfig;

        public SkillTiledItem(SettingsGroup group, SceneObject item, int slotId)
        {
            (m_SlotId, m_SkillIcon, m_Select) = (slotId, item.GetRequired<Image>("Icon"), item.GetRequired("Select"));
            item.GetRequired<Label>("Slot").Text = slotId.ToString();
            EventTriggerListener.Get(item).onClick = _ => group.Select(this);
        }

        public int SkillId => m_SkillConfig?.id ?? 0;

        public string m_Name => m_SkillConfig is { } skill ? $"{LanguagesConfig.Localize(SkillCommonConfig.GetName(skill))}_{skill.id}" : "";

        public void SetSelect(bool isSelect) => m_Select.Active = isSelect;

        public void SetSkill(SkillConfig? skill)
        {
            m_SkillConfig = skill;
            // An empty slot asks for the icon of id 0. If no sprite comes back, the image is
            // hidden rather than left blank.
            m_SkillIcon.Sprite = GameApi.LoadSkillIcon(SkillId);
            m_SkillIcon.SceneObject.Active = m_SkillIcon.Sprite != null;
        }
    }

    /// <summary>A skill slot in the editor that contains a chain of skills. Each position in the chain is called a phase.</summary>
    public sealed class SkillGroupItem
    {
        private const int Phases = 4;

        private readonly SettingsGroup m_Group;
        private readonly SceneObject m_Obj;
        private readonly Toggle[] m_SkillToggles;
        private readonly Sprite? m_ToggleDefaultSprite;
        /// <summary>
        /// Skill ids by phase, with 0 for an empty phase. Edits change this array first, and Apply
        /// passes it on to be saved.
        /// </summary>
        private readonly int[] m_SkillIds = new int[Phases];
        private readonly TextField m_InputSearch;
        private readonly Label m_TextName;
        /// <summary>
        /// The index and slot id stay at -1 until SetData runs. SelectSlotAndPhase keeps
        /// m_ToggleIndex in step with the toggles.
        /// </summary>
        private int m_Index = -1, m_SlotId = -1, m_ToggleIndex;
        private bool m_IsDirty;

        public SkillGroupItem(SettingsGroup group, SceneObject row)
        {
            (m_Group, m_Obj) = (group, row);
            (m_InputSearch, m_TextName) = (row.GetRequired<TextField>("InputValue"), row.GetRequired<Label>("TextName"));
            m_SkillToggles = [.. Enumerable.Range(1, Phases).Select(phase => row.GetRequired<Toggle>($"Skills/Skill{phase}"))];
            // Must be read before SetPhaseSkill first replaces the background, because empty
            // phases return to this sprite.
            m_ToggleDefaultSprite = GetBackground(0).Sprite;
            // Each row needs its own toggle group, because each row has its own selected skill.
            var phases = new ToggleGroup();
            foreach (var toggle in m_SkillToggles)
            {
                toggle.Group = phases;
                toggle.Changed.Add(_ => SelectSlotAndPhase());
                toggle.FocusGained.Add(SelectSlotAndPhase); // Changed is not raised if the toggle is already on
            }
            m_InputSearch.FocusGained.Add(SelectSlotAndPhase);
            row.AddClickHandler("BtnRefresh", AssignSkillFromInput);
            row.AddClickHandler("BtnApply", Apply);
            m_SkillToggles[0].SetWithoutSignal(true);
            SelectSlotAndPhase();
        }

        private BattleEditorView Editor => m_Group.parentView;

        public void SetData(int index, ComboSkillData skillData)
        {
            (m_Index, m_SlotId, m_Obj.Active) = (index, skillData.SoltId, true);
            m_Obj.GetRequired<Label>("Slot").Text = m_SlotId.ToString();
            for (int phase = 0; phase < Phases; phase++)
            {
                // The first row is the basic attack. Only its first skill can be changed.
                m_SkillToggles[phase].SceneObject.Active = phase == 0 || index != 0;
                // An id that is missing from the skill table becomes 0 here, so its phase appears
                // empty and Apply skips it.
                SetPhaseSkill(phase, GetSkill(skillData.GetSkillIdByPhase(phase))?.id ?? 0);
            }
            UpdateIdText();
        }

        /// <summary>
        /// Swaps the selected skill with the one offset phases away and applies the result. With
        /// ids 11, 12, 13, 0, phase 2 selected and offset -1, the row becomes 11, 13, 12, 0. A
        /// target outside 0 to 3 or with a hidden toggle is ignored.
        /// </summary>
        public void MoveSkillPos(int offset)
        {
            int from = m_ToggleIndex, to = from + offset;
            if (to is < 0 or >= Phases || !m_SkillToggles[to].SceneObject.ActiveInScene)
                return;
            int moved = m_SkillIds[from];
            SetPhaseSkill(from, m_SkillIds[to]);
            SetPhaseSkill(to, moved);
            m_IsDirty = true;
            Apply();
            // Raises Changed, whose handler updates m_ToggleIndex, so the selection follows the
            // moved skill and repeated moves carry it further.
            m_SkillToggles[to].IsOn = true;
        }

        internal void Hide() => m_Obj.Active = false;

        internal void SetHighlighted(bool isCurrent) => m_Obj.GetRequired("Current").Active = isCurrent;

        private Image GetBackground(int phase) => m_SkillToggles[phase].SceneObject.GetRequired<Image>("Background");

        private void SetPhaseSkill(int phase, int skillId)
        {
            m_SkillIds[phase] = skillId;
            GetBackground(phase).Sprite = (skillId == 0 ? null : GameApi.LoadSkillIcon(skillId)) ?? m_ToggleDefaultSprite;
        }

        private void UpdateIdText() => m_TextName.Text = string.Concat(m_SkillIds.Where(id => id != 0).Select(id => $" {id}"));

        private void SelectSlotAndPhase()
        {
            // FindIndex returns -1 when no toggle is on, which falls back to the first phase.
            m_ToggleIndex = Math.Max(Array.FindIndex(m_SkillToggles, toggle => toggle.IsOn), 0);
            m_Group.SetSkillItemGroup(this);
        }

        /// <summary>Assigns the entered skill to the selected phase. An id of 0 clears the phase.</summary>
        private void AssignSkillFromInput()
        {
            if (m_InputSearch.Text == "" || !Editor.TryParseIntegerOrShowError(m_InputSearch.Text, out int id))
                return;
            int phase = m_ToggleIndex;
            // With ids 11, 12, 0, 0, phase 2 can be filled but phase 3 cannot, because phase 2 is
            // empty. Phase 1 can be cleared but phase 0 cannot, because 12 follows it. Clearing
            // the last phase passes, as ElementAtOrDefault yields 0 past the end.
            if (id < 0)
                Editor.ShowError($"Skill {id} does not exist.");
            else if (id == 0 ? m_SkillIds.ElementAtOrDefault(phase + 1) != 0 : phase > 0 && m_SkillIds[phase - 1] == 0)
                Editor.ShowError("Phases must be filled from left to right without gaps.");
            else
                SetPhaseSkillIfValid(phase, id);
        }

        private void SetPhaseSkillIfValid(int phase, int id)
        {
            m_IsDirty = true;
            if (id == 0 || Editor.FindSkillOrShowError(id) != null)
                SetPhaseSkill(phase, id);
        }

        private void Apply()
        {
            if (!m_IsDirty)
                return;
            var slot = new ComboSkillData(m_SlotId);
            // Keeps the last id that AddSkill rejects. The error is shown after saving, because
            // the message area holds one text at a time and a later message replaces it.
            int refused = 0;
            foreach (int id in m_SkillIds)
                if (id != 0 && !slot.AddSkill(new SkillData(id)))
                    refused = id;
            UpdateIdText();
            m_Group.SaveSkillChain(m_Index, slot);
            if (refused != 0)
                Editor.ShowError($"Skill {refused} cannot be assigned to slot {m_SlotId}.");
        }
    }
}
