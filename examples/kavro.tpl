Dxf file
1.0
Number of devices
7
Articles
C1
2 modules
A=1, PL=1, M=0, G1=3
Label :
Pendant lamp
Articles
C3
4 modules, DIN
A=1, PL=2, G1=3, G2=5
Label :
Dining table
Articles
C2
2 modules
A=2, PL=1
Label :
Bedroom shutter
Articles
C8
2 modules, DIN
A=3, PL1=4, PL2=4, M=0, G=1
Label :
Garden blind
Articles
C9
4 modules, DIN
A=4, PL1=1, PL2=2, PL3=2, PL4=3, M=0
Label :
Cellar
Articles
X77, C4
1 module
A=5, PL=9
Label :
Hall
Articles
X78
1 module
A=5, PL=8
Label :
An article of another system
End
