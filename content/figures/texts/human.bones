# Bones of all two-legged figures; about 130 units high.
bone ground - 0 0 0
bone hips ground 0 0 60
bone chest hips 0 0 13
bone neck chest 0 0 22
bone head neck 0 1 5
bone wingR chest 3 -7 14
bone wingL chest -3 -7 14
bone tipR wingR 26 -6 12
bone tipL wingL -26 -6 12
limb armR elbowR handR chest 11 0 17  17 16  .2 -1 -.3
limb legR kneeR footR hips 5 0 -2  28 27  .15 1 0 ground
goal handR 3 4 -30  .1 .6 -.8
goal footR 6 0 5
solid hips 0 0 -2 8  chest 0 0 8 8
solid chest 0 0 10 8  neck 0 0 0 5
solid legR 0 0 0 6  kneeR 0 0 0 6.5
solid kneeR 0 0 0 6.5  footR 0 0 0 5
solid legL 0 0 0 6  kneeL 0 0 0 6.5
solid kneeL 0 0 0 6.5  footL 0 0 0 5
only ride        # the back of the mount: clothes fall over it, and it hides the leg behind it
solid ground 0 20 56 19  ground 0 -22 56 19
paint mount mask
tube mount ground 0 22 59 13  0 -22 59 13
only
