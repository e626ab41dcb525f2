# Things that lie, stand or float: one bone, and a calm way to be.
use common.paints
bone ground - 0 0 0
bone thing ground 0 0 0
action lie 1
key 0 thing 0 0 0
action float 8 loop delay .12
key 0 thing> 0 0 6
key 4 thing> 0 0 10
action stand 8 loop delay .12
key 0 thing 0 0 0
