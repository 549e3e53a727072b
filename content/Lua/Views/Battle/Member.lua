-- The name, face and health of one player's hero.
local Offer = require "App.Offer"
local Text = require "Ui.Text"
local View = require "Ui.View"

local Member = View.define()

function Member:open(player)
  self.hp, self.shield, self.entityId = self:picture("Hp/Fill"), self:picture("Hp/Shield"), player.entityId
  self.text = self.root:Find("Hp/Text") and self:label("Hp/Text")
  self:write("Name", Text.get("Battle_Name", player.name, player.level))
  self:picture("Face/Picture").Sprite = Offer.faceOf(player.jobId)
end

function Member:showHp(hp, most, shield)
  most = math.max(most, 1)
  self.hp.FillAmount, self.shield.FillAmount = hp / most, tonumber(shield) / most
  if not self.text then return end
  if most ~= self.most then self.most, self.mostText = most, " <size=13>/ " .. Text.number(most) .. "</size>" end
  self.text.Text = Text.number(math.max(hp, 0)) .. self.mostText
end

-- A mark on the bar where a protection will set in.
function Member:showGuard(isShown, share)
  local mark = self:find("Hp/Guard")
  share = math.min(math.max(share, 0), 1)
  mark.Active = isShown
  mark:Get(LayoutBox).Anchor = Vec2(self.isMirrored and 1 - share or share, 0.5)
end

function Member:setPresent(isPresent)
  self.root:GetOrAdd(UiGroup).Alpha = isPresent and 1 or 0.5
end

return Member
