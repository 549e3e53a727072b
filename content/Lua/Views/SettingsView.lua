-- The options, page by page.
local Menu = require "Ui.Menu"
local Options = require "App.Options"
local Text = require "Ui.Text"
local View = require "Ui.View"
local Views = require "Ui.Views"

local Settings = View.define { layout = "Settings" }

local EFFECT_LEVELS = 3

-- For each kind of option: ties a row to its preference and puts it into a menu.
local bind = {}

function bind.Switch(row, key, menu)
  local function show()
    local isOn = Options.isOn(key)
    row:find("Track/On").Active = isOn
    row:find("Track/Knob").Position = Vec3(isOn and 12 or -12, 0, 0)
  end
  local function flip()
    Options.set(key, Options.isOn(key) and 0 or 1)
    show()
  end
  menu:add(row.root, flip, flip)
  show()
end

function bind.Volume(row, key, menu)
  local slider = row:find("Slider"):Get(Slider)
  slider:SetWithoutSignal(Preferences.GetInt(key))
  slider.Changed:Add(function(value) Options.set(key, value) end)
  menu:add(row.root, nil, function(way) slider.Value = slider.Value + way end)
end

function bind.Level(row, key, menu)
  local function show() row:write("Value", Text.get("Option_EffectLevel" .. Preferences.GetInt(key) % EFFECT_LEVELS)) end
  menu:addChooser(row.root, function(way)
    Options.set(key, (Preferences.GetInt(key) + way) % EFFECT_LEVELS)
    show()
  end)
  show()
end

function Settings:open()
  self.page, self.rows = 1, {}
  self:turnPage(0)
  self:fadeIn()
  self:pop("Panel", 0.95)
end

-- Each page has a menu of its own, so the entries that stay lose the listeners of the last.
function Settings:turnPage(way)
  for _, row in ipairs(self.rows) do
    row.root.Active = false
    row.root:Destroy()
  end
  for _, touch in ipairs(self.root:GetAll(PointerEvents, true)) do touch:Clear() end

  self.page, self.rows, self.menu = Menu.step(self.page, way, #Options.pages), {}, Menu.new()
  local page = Options.pages[self.page]
  self:write("Panel/Page/Value", Text.get("Settings_" .. page.name))
  self.menu:addChooser(self:find("Panel/Page"), function(turn) self:turnPage(turn) end)
  for i, option in ipairs(page) do
    local row = self:copy("Panel/Rows/" .. option.kind)
    row.root.Name, self.rows[i] = option.key, row
    row:write("Text", Text.get("Option_" .. option.text))
    bind[option.kind](row, option.key, self.menu)
  end
  self.menu:add(self:find("Panel/Done"), function() self:back() end)
end

function Settings:back()
  Views.close("Settings")
end

return Settings
