-- Shows the settings page by page.
local Menu = require "Ui.Menu"
local Options = require "App.Options"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Settings = View.define { layout = "Settings" }

local EFFECT_LEVELS = 3

-- Maps each option type to a function that binds a row to its preference and adds it to the menu.
local bindRow = {}

function bindRow.Switch(row, key, menu)
  local function refresh()
    local isOn = Options.isOn(key)
    row:find("Track/On").Active = isOn
    row:find("Track/Knob").Position = Vec3(isOn and 12 or -12, 0, 0)
  end
  local function toggle()
    Options.set(key, Options.isOn(key) and 0 or 1)
    refresh()
  end
  menu:add(row.root, toggle, toggle)
  refresh()
end

function bindRow.Volume(row, key, menu)
  local slider = row:find("Slider"):Get(Slider)
  slider:SetWithoutSignal(Preferences.GetInt(key))
  slider.Changed:Add(function(value) Options.set(key, value) end)
  menu:add(row.root, nil, function(direction) slider.Value = slider.Value + direction end)
end

function bindRow.Level(row, key, menu)
  local function refresh() row:setText("Value", Text.get("Option_EffectLevel" .. Preferences.GetInt(key) % EFFECT_LEVELS)) end
  menu:addSelector(row.root, function(direction)
    Options.set(key, (Preferences.GetInt(key) + direction) % EFFECT_LEVELS)
    refresh()
  end)
  refresh()
end

function Settings:open()
  self.page, self.rows = 1, {}
  self:turnPage(0)
  self:fadeIn()
  self:popIn("Panel", 0.95)
end

-- Shows the next or previous page. Removes the current page's listeners first, because the pages share some buttons.
function Settings:turnPage(direction)
  for _, row in ipairs(self.rows) do
    row.root.Active = false
    row.root:Destroy()
  end
  for _, pointerEvents in ipairs(self.root:GetAll(PointerEvents, true)) do pointerEvents:Clear() end

  self.page, self.rows, self.menu = Menu.wrapIndex(self.page, direction, #Options.pages), {}, Menu.new()
  local page = Options.pages[self.page]
  self:setText("Panel/Page/Value", Text.get("Settings_" .. page.name))
  self.menu:addSelector(self:find("Panel/Page"), function(turn) self:turnPage(turn) end)
  for i, option in ipairs(page) do
    local row = self:addCopy("Panel/Rows/" .. option.kind)
    row.root.Name, self.rows[i] = option.key, row
    row:setText("Text", Text.get("Option_" .. option.text))
    bindRow[option.kind](row, option.key, self.menu)
  end
  self.menu:add(self:find("Panel/Done"), function() self:back() end)
end

function Settings:back()
  Views.close("Settings")
end

return Settings
