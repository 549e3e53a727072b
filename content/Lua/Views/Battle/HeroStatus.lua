-- Shows the name, portrait and HP of a player's hero.
local Session = require "App.Session"
local Text = require "Ui.Text"
local View = require "Ui.View"

local HeroStatus = View.define()

function HeroStatus:open(player)
  self.hp, self.shield, self.entityId = self:getImage("Hp/Fill"), self:getImage("Hp/Shield"), player.entityId
  self.text = self.root:Find("Hp/Text") and self:getLabel("Hp/Text")
  self.isPresent = true
  self:setText("Name", Text.get("Battle_Name", Label.EscapeTags(player.name), player.level))
  self:getImage("Face/Picture").Sprite = Session.loadFace(player)
end

function HeroStatus:showHp(hp, maxHp, shield)
  maxHp = math.max(maxHp, 1)
  self.hp.FillAmount, self.shield.FillAmount = hp / maxHp, tonumber(shield) / maxHp
  if not self.text then return end
  if maxHp ~= self.maxHp then self.maxHp, self.maxHpText = maxHp, " <size=13>/ " .. Text.formatNumber(maxHp) .. "</size>" end
  self.text.Text = Text.formatNumber(math.max(hp, 0)) .. self.maxHpText
end

-- Shows or hides a marker on the HP bar at the given fraction. When HP drops to the marker, the hero becomes protected against combos. There are several kinds
-- of protection, but only one marker. The end of a protection hides the marker only if it belongs to this kind.
function HeroStatus:showProtectionMark(kind, isShown, fraction)
  if not isShown and kind ~= self.markedProtection then return end
  self.markedProtection = isShown and kind or nil
  local mark = self:find("Hp/Guard")
  fraction = math.min(math.max(fraction, 0), 1)
  mark.Active = isShown
  mark:Get(LayoutBox).Anchor = Vec2(self.isMirrored and 1 - fraction or fraction, 0.5)
end

-- Hides the marker of any kind of protection.
function HeroStatus:hideProtectionMark()
  self.markedProtection = nil
  self:find("Hp/Guard").Active = false
end

function HeroStatus:setPresent(isPresent)
  self.isPresent = isPresent
  self.root:GetOrAdd(UiGroup).Alpha = isPresent and 1 or 0.5
end

return HeroStatus
