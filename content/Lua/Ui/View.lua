-- The base class for views and their parts. See docs/views.md.
local Keys = require "App.Keys"
local Text = require "Ui.Text"

local View = {}
View.__index = View

local FULL_SIZE = Vec3(1, 1, 1)

-- Defines a class for a view or a reusable part of a view.
function View.define(kind)
  kind = kind or {}
  kind.on = {}
  kind.__index = kind
  return setmetatable(kind, View)
end

-- Creates a view of the given kind for an existing scene object.
function View.attach(kind, root, ...)
  local view = setmetatable({ root = root, parts = {} }, kind)
  if view.open then view:open(...) end
  return view
end

-- Adds a child component that is updated together with the view and receives the same notifications.
function View:addPart(kind, path, ...)
  local part = kind:attach(self:find(path), ...)
  self.parts[#self.parts + 1] = part
  return part
end

function View:find(path)
  if not path then return self.root end
  return self.root:Find(path) or error(("%s has no %s"):format(self.root.Name, path), 2)
end

function View:getLabel(path) return self:find(path):Get(Label) end
function View:getImage(path) return self:find(path):Get(Image) end
function View:setText(path, text) self:getLabel(path).Text = text end

-- Clones an inactive template object, activates the clone and returns it as a view. The clone becomes the last child of the template's parent.
function View:addCopy(path, kind, ...)
  local template = self:find(path)
  local copy = template:Clone(template.Parent)
  copy.Active = true
  return (kind or View):attach(copy, ...)
end

-- Shows an object with a short scale animation. The animation also runs while the battle is paused.
function View:popIn(path, startScale)
  local object = self:find(path)
  startScale = startScale or 0.85
  object.Active, object.Scale = true, Vec3(startScale, startScale, 1)
  Tweens.Stop(object)
  Tweens.Scale(object, FULL_SIZE, 0.22):SetEase(Ease.OutBack):UseRealTime()
end

function View:fadeIn()
  local group = self.root:GetOrAdd(UiGroup)
  group.Alpha = 0
  Tweens.Fade(group, 1, 0.18):UseRealTime()
end

-- Fades an object out after the given number of seconds, and then calls onComplete.
function View:fadeOutAfter(path, seconds, onComplete)
  local group = self:find(path):GetOrAdd(UiGroup)
  Tweens.Stop(group)
  group.Alpha = 1
  Tweens.Fade(group, 0, 0.3):SetDelay(seconds):UseRealTime():OnComplete(onComplete)
end

-- Adds a line of text to a list for the given time. If the list is full, the oldest line is removed. The template must be the first child of the list.
function View:addLine(path, text, seconds)
  local MAX_LINES = 4
  local line = self:addCopy(path)
  local lines = line.root.Parent.Children
  if lines.Count > MAX_LINES + 1 then lines[1]:DestroyNow() end
  line:setText("Text", text)
  line:popIn()
  line:fadeOutAfter(nil, seconds, function() line.root:Destroy() end)
  return line
end

-- Adds a key hint for each battle control by cloning a template object. Each hint shows the key and the name of the control.
function View:addKeyHints(path)
  for action in ("move attack dodge skills item pause"):gmatch("%S+") do
    local hint = self:addCopy(path)
    hint:setText("Cap/Text", Keys.getLabel(action))
    hint:setText("Text", Text.get("Key_" .. action))
  end
end

return View
